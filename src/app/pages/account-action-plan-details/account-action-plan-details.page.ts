import { Component } from '@angular/core';

/** A plan agreed with a distributor, and how it is going. */
@Component({
  selector: 'page-account-action-plan-details',
  template: '',
})
export class AccountActionPlanDetailsPage {}
