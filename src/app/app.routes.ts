import { inject } from '@angular/core';
import { Router, type CanMatchFn, type Routes } from '@angular/router';
import { AuthService } from './services/auth.service';

/** Leads to the sign-in page for as long as nobody is signed in, and matches nothing afterwards. */
const signInFirst: CanMatchFn = () =>
  !inject(AuthService).oAuthResponse && inject(Router).parseUrl('/login');

/** Screens that the menu leads to and that are still to come. */
const coming = [
  'agenda',
  'mundo-horeca',
  'mensajes',
  'planes-trade',
  'links-externos',
  'gastos-excepcionales',
  'sos',
];

/** Screens that are shown inside others. Their locations leave the page on show as it is. */
const withoutPage = [
  'select-data',
  'select-account',
  'select-participante',
  'puntos-diaReuEquipo',
  'puntos-EspcfReuEquipo',
  'activity-information',
  'account-action-plans',
  'activity-result',
  'activity-comos',
  'account-visit',
  'plan-operativo',
  'activity-valoracion',
  'activity-notas',
  'vision360-surtido',
  'historico-visita',
  'add-activity',
];

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'login' },
  {
    path: 'login',
    loadComponent: async () => (await import('./pages/login/login.page')).LoginPage,
  },
  {
    path: 'starter',
    loadComponent: async () => (await import('./pages/starter/starter.page')).StarterPage,
  },
  { path: '**', canMatch: [signInFirst], children: [] },
  {
    path: 'mis-cuentas',
    loadComponent: async () => (await import('./pages/new-home/new-home.page')).NewHomePage,
  },
  {
    path: 'sincro',
    loadComponent: async () => (await import('./pages/sincro/sincro.page')).SincroPage,
  },
  ...coming.map((path) => ({
    path,
    loadComponent: async () => (await import('./pages/coming/coming.page')).ComingPage,
  })),
  ...withoutPage.map((path) => ({ path, children: [] })),
];
