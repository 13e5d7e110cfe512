import { Component, Input } from '@angular/core';
import type { homeAccount } from '../home-account';

@Component({
  selector: 'app-account-card',
  templateUrl: 'account-card.component.html',
  styleUrl: 'account-card.component.css',
})
export class AccountCardComponent {
  @Input({ required: true }) account!: homeAccount;
}
