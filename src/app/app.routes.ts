import { inject } from '@angular/core';
import { Router, type CanActivateFn, type Routes } from '@angular/router';
import { AuthService } from './services/auth.service';

/** Nothing but the sign-in page can be reached by anyone who is not signed in. */
const signedIn: CanActivateFn = () =>
  inject(AuthService).oAuthResponse ? true : inject(Router).parseUrl('/login');

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'login' },
  {
    path: 'login',
    loadComponent: async () => (await import('./pages/login/login.page')).LoginPage,
  },
  {
    path: '',
    canActivateChild: [signedIn],
    children: [
      {
        path: 'mis-cuentas',
        loadComponent: async () => (await import('./pages/new-home/new-home.page')).NewHomePage,
      },
    ],
  },
];
