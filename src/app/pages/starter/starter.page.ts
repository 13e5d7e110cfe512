import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular';
import { imgSplash } from '../../constants/pictures';

/** First page of the application. Shows a picture until the sign-in page has opened. */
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
