import { ScrollingModule } from '@angular/cdk/scrolling';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import { developerNames } from '../../constants/codes';
import { AccountDataService } from '../../services/data/account-data.service';
import { RecordTypeDataService } from '../../services/data/record-type-data.service';
import { SegmentacionDataService } from '../../services/data/segmentation-data.service';
import { GeneralUtilsService } from '../../services/utils/general-utils.service';
import { AccountCardComponent } from './account-card/account-card.component';
import { homeAccountOf, type homeAccount } from './home-account';

/** "Mis cuentas": the user's points of sale. */
@Component({
  selector: 'app-new-home',
  templateUrl: 'new-home.page.html',
  styleUrl: 'new-home.page.css',
  imports: [AccountCardComponent, IonContent, IonHeader, IonTitle, IonToolbar, ScrollingModule],
})
export class NewHomePage implements OnInit {
  accounts?: homeAccount[];

  private readonly accountStore = inject(AccountDataService);
  private readonly segmentations = inject(SegmentacionDataService);
  private readonly recordTypes = inject(RecordTypeDataService);
  private readonly utils = inject(GeneralUtilsService);

  readonly byId = (_: number, account: homeAccount) => account.id;

  async ngOnInit(): Promise<void> {
    const [fronts, executions] = await Promise.all(
      ['KX_fld_frente__c', 'KX_fld_ejecucion__c'].map((field) =>
        this.utils.cargarPicklist2(this.segmentations.apiName, field),
      ),
    );
    const outlet = this.recordTypes.getRecordTypeByDeveloperName(
      developerNames.account.Pdv,
      this.accountStore.apiName,
    );
    this.accounts = this.accountStore.getAccountsByRecordType(outlet?.Id ?? '').map((account) =>
      homeAccountOf(account, this.segmentations.getSegmentacionByPdv(account.Id), {
        fronts,
        executions,
      }),
    );
  }
}
