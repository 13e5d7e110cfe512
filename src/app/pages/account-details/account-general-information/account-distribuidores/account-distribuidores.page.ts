import { Component, computed, inject, input, signal } from '@angular/core';
import { CheckboxInputComponent } from '../../../../components/basics/inputs/checkbox-input.component';
import type { Account, DistribuidorPreferente } from '../../../../models/account';
import { DistribuidorPreferenteDataService } from '../../../../services/data/distribuidor-preferente-data.service';
import { lookup } from '../../../../services/data/lookup';
import { ProfileDataService } from '../../../../services/data/profile-data.service';
import { isAlive } from '../../../../services/data/record-store';
import { FollowUpService } from '../../../../services/saving/follow-up.service';
import { SavingService } from '../../../../services/saving/saving.service';

/** "Distribuidores": the distributors that serve a point of sale, with a checkbox for the preferred one. */
@Component({
  selector: 'page-account-distribuidores',
  templateUrl: 'account-distribuidores.page.html',
  styleUrl: 'account-distribuidores.page.css',
  host: { class: 'card fields' },
  imports: [CheckboxInputComponent],
})
export class AccountDistribuidoresPage {
  readonly account = input.required<Account>();

  private readonly followUps = inject(FollowUpService);
  private readonly relations = inject(DistribuidorPreferenteDataService);
  private readonly saving = inject(SavingService);
  private readonly isGCA = inject(ProfileDataService).isGCA;

  protected readonly distributors = lookup(() =>
    this.relations.getDistPrefByAccount(this.account().Id),
  );
  /** IDs of the preferred distributors while the user's selection is being saved, otherwise undefined. */
  private readonly unsavedPreferred = signal<string[] | undefined>(undefined);
  protected readonly preferred = computed(
    () =>
      this.unsavedPreferred() ??
      this.distributors()
        .filter((relation) => relation.KX_fld_preferente__c)
        .map(({ Id }) => Id),
  );
  protected readonly canChange = computed(() => this.isGCA && !this.unsavedPreferred());

  /**
   * Makes a distributor the only preferred one, or deselects it. If only one distributor is preferred, the
   * user can't deselect it.
   */
  protected async onSelectPreferential(id: string, isSelected: boolean): Promise<void> {
    const previousPreferred = this.preferred();
    const newPreferred = isSelected ? [id] : previousPreferred.filter((other) => other !== id);
    this.unsavedPreferred.set(newPreferred);
    await this.saveDistributors(newPreferred, previousPreferred);
    // If the org has rejected a change and the user declined a retry, the change must not stay listed as
    // unsaved work.
    for (const relation of this.distributors())
      this.saving.discardRejected(this.relations, relation);
    this.unsavedPreferred.set(undefined);
  }

  /**
   * Saves the preferred distributor. Deselects the previous one first, in a separate request, so that the org
   * never has two. If the org then rejects the new one, the previous one is selected again.
   */
  private async saveDistributors(
    newPreferred: string[],
    previousPreferred: string[],
  ): Promise<void> {
    const isDeselected = ({ Id }: DistribuidorPreferente) =>
      previousPreferred.includes(Id) && !newPreferred.includes(Id);
    const deselected = this.distributors().filter(isDeselected);
    const others = this.distributors().filter((relation) => !isDeselected(relation));
    // If the previous distributor could not be deselected, the new one must not be selected. If a colleague
    // has removed the previous one from the point of sale, there is nothing to deselect.
    if (!(await this.save(deselected, newPreferred)) && deselected.some(isAlive)) return;
    if (await this.save(others, newPreferred)) return;
    const hasPreferred = this.distributors().some((relation) => relation.KX_fld_preferente__c);
    if (!hasPreferred) await this.save(deselected.filter(isAlive), previousPreferred);
  }

  private save(relations: DistribuidorPreferente[], preferred: string[]): Promise<boolean> {
    return this.followUps.save(
      'Guardando…',
      relations.map((relation) => ({
        task: 'guardar el distribuidor preferente',
        save: (task) =>
          this.saving.update(
            this.relations,
            relation,
            { KX_fld_preferente__c: preferred.includes(relation.Id) },
            task,
            { withUnchangedFields: true },
          ),
      })),
    );
  }
}
