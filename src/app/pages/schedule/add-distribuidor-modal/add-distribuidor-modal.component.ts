import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { DialogComponent } from '../../../components/basics/dialog/dialog.component';
import { OverlayDirective } from '../../../components/basics/dialog/overlay.directive';
import { SelectInputComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import type { SelectOption } from '../../../components/basics/inputs/select-input/select-option';
import { RetryComponent } from '../../../components/basics/retry.component';
import type { Account } from '../../../models/account';
import { AccountDataService } from '../../../services/data/account-data.service';
import { UserDataService } from '../../../services/data/user-data.service';
import { ApexService, errorWithCode } from '../../../services/org/apex.service';
import { LoadingService } from '../../../services/screen/loading.service';
import { NotificationsService } from '../../../services/screen/notifications.service';
import { RefusedFieldsService } from '../../../services/screen/refused-fields.service';
import { ApexRefusal } from '../../../services/utils/messages';
import { shortId } from '../../../services/utils/short-id';

interface Answer {
  distribuidor: { id: string; nombre: string }[];
}

/**
 * Dialog in which the user selects the distributor that they want to accompany. Returns the distributor's ID,
 * or undefined if the user cancels.
 */
@Component({
  selector: 'app-add-distribuidor-modal',
  templateUrl: 'add-distribuidor-modal.component.html',
  imports: [DialogComponent, IonButton, RetryComponent, SelectInputComponent],
})
export class AddDistribuidorModalComponent extends OverlayDirective<string> implements OnInit {
  /** Distributors that the user can select. Undefined until the org has responded. */
  protected distribuidorList?: SelectOption[];
  protected hasFailed = false;
  protected idDistribuidor = '';

  private readonly accounts = inject(AccountDataService);
  private readonly apex = inject(ApexService);
  private readonly users = inject(UserDataService);
  private readonly loading = inject(LoadingService);
  private readonly notifications = inject(NotificationsService);
  private readonly refusedFields = inject(RefusedFieldsService);

  ngOnInit(): void {
    void this.obtenerDistribuidores();
  }

  protected aceptar(): void {
    if (this.refusedFields.markMissing(['idDistribuidor', 'Distribuidor', this.idDistribuidor]))
      void this.notifications.showToast('Debe seleccionar un distribuidor');
    else void this.close(this.accountIdOf(this.idDistribuidor));
  }

  /** Returns the ID of the distributor's account, because the service may list short IDs. */
  private accountIdOf(id: string): string {
    const isSame = (account: Account) => shortId(account.Id) === shortId(id);
    return this.accounts.getAccounts().find(isSame)?.Id ?? id;
  }

  protected async obtenerDistribuidores(): Promise<void> {
    this.hasFailed = false;
    try {
      const response = await this.loading.whileReading('Cargando distribuidores ...', () =>
        this.apex.request<Answer>(`getDistribuidorRecurrencia?userId=${this.users.userId}`, {
          extraParses: 2,
          requiredLists: ['distribuidor'],
        }),
      );
      this.distribuidorList = response?.distribuidor.map(({ id, nombre }) => ({
        value: id,
        label: nombre,
      }));
    } catch (error) {
      // The org responds with the code 204 if there are no distributors.
      if (error instanceof ApexRefusal && error.code === '204') this.distribuidorList = [];
      else this.hasFailed = true;
      this.apex.showError(error, { task: 'obtener los distribuidores', title: errorWithCode });
    }
  }
}
