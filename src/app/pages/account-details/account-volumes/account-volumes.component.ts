import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { AccountTabsComponent } from '../../../components/basics/account-tabs/account-tabs.component';
import { SelectInputPoliticaComponent } from '../../../components/basics/inputs/select-input/select-input.component';
import { WhenReadDirective } from '../../../components/basics/when-read.directive';
import { iconoSelect } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import { AccountLinksService } from '../../../services/accounts/account-links/account-links.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { AccountDetailsService } from '../account-details.service';
import { LazyPageComponent } from '../lazy-page.component';
import { OpbPotencialComponent } from './opb-potencial.component';
import { PylService } from './pyl.service';
import { volumePages, volumeTabs } from './volume-tabs';

/**
 * "Volumen y condiciones": purchased and potential volumes, trade conditions, and profit and loss of a point
 * of sale. `volume-tabs` defines its pages.
 */
@Component({
  selector: 'app-account-volumes',
  templateUrl: 'account-volumes.component.html',
  styleUrl: 'account-volumes.component.css',
  host: { class: 'inner-pages' },
  imports: [
    AccountTabsComponent,
    IonButton,
    LazyPageComponent,
    OpbPotencialComponent,
    SelectInputPoliticaComponent,
    WhenReadDirective,
  ],
  providers: [PylService],
})
export class AccountVolumesComponent {
  readonly account = input.required<Account>();

  protected readonly iconoSelect = iconoSelect;
  protected readonly details = inject(AccountDetailsService);
  protected readonly links = inject(AccountLinksService);
  protected readonly pyl = inject(PylService);

  protected readonly isGCC = inject(ProfileDataService).isGCC;
  protected readonly tabNames = volumeTabs.map(({ name }) => name);
  protected readonly load = computed(() => volumePages[this.details.optVolume()]);
  protected readonly tabSelected = computed(() =>
    volumeTabs.findIndex(({ pages }) => pages.includes(this.details.optVolume())),
  );
  protected readonly stores = computed(() => volumeTabs[this.tabSelected()].stores);

  protected readonly tablePLYSelect = [
    { value: '1', label: 'Mes Cerrado' },
    { value: '2', label: 'Acumulado Año' },
  ];

  protected select(index: number): void {
    this.details.optVolume.set(volumeTabs[index].pages[0]);
  }
}
