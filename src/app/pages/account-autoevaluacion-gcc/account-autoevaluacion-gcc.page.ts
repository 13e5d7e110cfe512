import { Component } from '@angular/core';

/** What a sales manager answers about his own work at a point of sale. */
@Component({
  selector: 'page-account-autoevaluacion-gcc',
  template: '',
})
export class AccountAutoevaluacionGCCPage {}
