/*
 * Draws one picture button for each entry of a fixed list and, on a tap, hands the address of that
 * entry to the webview service. The addresses come from the environment configuration, so they can
 * differ between builds without a change here.
 */
import { Component, inject, input } from '@angular/core';
import { environment } from '../../../../environments/environment';
import { iconoScorecard, iconoSellIn, iconoSellOut } from '../../../constants/pictures';
import type { Account } from '../../../models/account';
import { WebviewService } from '../../../services/screen/webview.service';

/** "Reporting" tab of a distributor: links to three reports, which are the same for all distributors. */
@Component({
  selector: 'app-scorecard-dist',
  template: `
    @for (report of reports; track report.name) {
      <button type="button" class="card" (click)="webview.openSafari(report.url)">
        <img [src]="report.picture" [alt]="report.name" width="640" height="400" />
      </button>
    }
  `,
  styleUrl: 'scorecard-dist.page.css',
})
export class ScorecardDistPage {
  readonly account = input.required<Account>();

  protected readonly webview = inject(WebviewService);
  /**
   * `name` is both the alternative text of the picture and the key by which the loop tracks its
   * entries, so it has to be unique.
   */
  protected readonly reports = [
    { name: 'Scorecard', picture: iconoScorecard, url: environment.scorecardUrl },
    { name: 'Sell In', picture: iconoSellIn, url: environment.sellInUrl },
    { name: 'Sell Out', picture: iconoSellOut, url: environment.sellOutUrl },
  ];
}
