import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular';
import { imgSplash } from '../../constants/pictures';

/** Shows the splash picture for a moment and goes on to the sign-in page. */
@Component({
  selector: 'page-starter',
  template: '<img [src]="backgroundImage" alt="Velmo" />',
  styles:
    ':host { display: grid; background: var(--paper); place-content: center } img { width: 80% }',
})
export class StarterPage {
  readonly backgroundImage = imgSplash;

  constructor() {
    void inject(NavController).navigateRoot('/login');
  }
}
