import { inject } from '@angular/core';
import { Router, type CanMatchFn, type Routes } from '@angular/router';
import { SessionHistory } from './device/session-history';
import { AuthService } from './services/session/auth.service';

/**
 * Redirects to the sign-in page if nobody is signed in. Otherwise, this route doesn't match, and the router
 * tries the next one.
 */
const requireSignIn: CanMatchFn = () =>
  !inject(AuthService).isSignedIn && inject(Router).parseUrl('/login');

/** Keeps signed-in users from going back to the sign-in page. They have to sign out instead. */
const requireSignOut: CanMatchFn = () =>
  !inject(AuthService).isSignedIn || inject(Router).parseUrl('/mis-cuentas');

/** Redirects users to the home page if they go back to a page that was opened before their own sign-in. */
const blockEarlierSessions: CanMatchFn = () => {
  const router = inject(Router);
  const goesBack = router.currentNavigation()?.trigger === 'popstate';
  return goesBack && inject(SessionHistory).isOfEarlierSession() && router.parseUrl('/mis-cuentas');
};

/**
 * Addresses of screens that are only shown inside other pages. If the user opens such an address, Velmo stays
 * on the current page.
 */
const innerScreenPaths = [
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
    canMatch: [requireSignOut],
    loadComponent: async () => (await import('./pages/login/login.page')).LoginPage,
  },
  {
    path: 'starter',
    loadComponent: async () => (await import('./pages/starter/starter.page')).StarterPage,
  },
  // The following routes need a signed-in user.
  { path: '**', canMatch: [requireSignIn], children: [] },
  { path: '**', canMatch: [blockEarlierSessions], children: [] },
  {
    path: 'mis-cuentas',
    loadComponent: async () => (await import('./pages/new-home/new-home.page')).NewHomePage,
  },
  {
    path: 'agenda',
    loadComponent: async () => (await import('./pages/schedule/schedule.page')).SchedulePage,
  },
  {
    path: 'sincro',
    loadComponent: async () => (await import('./pages/sincro/sincro.page')).SincroPage,
  },
  {
    path: 'mundo-horeca',
    loadComponent: async () => (await import('./pages/catalogo/catalogo.page')).CatalogoPage,
  },
  {
    path: 'links-externos',
    loadComponent: async () =>
      (await import('./pages/external-links/external-links.page')).ExternalLinksPage,
  },
  {
    path: 'activity-rutas',
    loadComponent: async () =>
      (await import('./pages/activity-rutas/activity-rutas.page')).ActivityRutasPage,
  },
  {
    path: 'add-ruta',
    loadComponent: async () =>
      (await import('./pages/activity-rutas-details/activity-rutas-details.page'))
        .ActivityRutasDetailsPage,
  },
  {
    path: 'activity-details',
    loadComponent: async () =>
      (await import('./pages/activity-details/activity-details.page')).ActivityDetailsPage,
  },
  {
    path: 'account-detail/:id',
    loadComponent: async () =>
      (await import('./pages/account-details/account-details.page')).AccountDetailsPage,
  },
  {
    path: 'account-historico-detalle',
    loadComponent: async () =>
      (await import('./pages/account-historico-detalle/account-historico-detalle.page'))
        .AccountHistoricoDetallePage,
  },
  {
    path: 'account-action-plans-details',
    loadComponent: async () =>
      (await import('./pages/account-action-plan-details/account-action-plan-details.page'))
        .AccountActionPlanDetailsPage,
  },
  {
    path: 'lumaro-sim',
    loadComponent: async () =>
      (await import('./pages/account-lumaro-simulador/account-lumaro-simulador.page'))
        .AccountLumaroSimuladorPage,
  },
  {
    path: 'planes-trade',
    loadComponent: async () =>
      (await import('./pages/planes-trade/planes-trade.page')).PlanesTradePage,
  },
  {
    path: 'gastos-excepcionales',
    loadComponent: async () =>
      (await import('./pages/gastos-details/gastos-details.page')).GastosDetailsPage,
  },
  {
    path: 'multi-fichas',
    loadComponent: async () =>
      (await import('./pages/multi-fichas-details/multi-fichas-details.page'))
        .MultiFichasDetailsPage,
  },
  {
    path: 'implementacion-details',
    loadComponent: async () =>
      (await import('./pages/implementacion-details/implementacion-details.page'))
        .ImplementacionDetailsPage,
  },
  {
    path: 'implementacion-info',
    loadComponent: async () =>
      (await import('./pages/implementacion-info/implementacion-info.page')).ImplementacionInfoPage,
  },
  {
    path: 'notifications',
    loadComponent: async () => (await import('./pages/alertas2/alertas2.page')).Alertas2Page,
  },
  {
    path: 'mensajes',
    loadComponent: async () => (await import('./pages/alertas/alertas.page')).AlertasPage,
  },
  {
    path: 'sos',
    loadComponent: async () =>
      (await import('./pages/torre-control/torre-control.page')).TorreControlPage,
  },
  {
    path: 'peticion-soporte',
    loadComponent: async () =>
      (await import('./pages/peticion-soporte/peticion-soporte.page')).PeticionSoportePage,
  },
  // No menu or button opens the following pages. Users have to enter their address.
  {
    path: 'account-muro',
    loadComponent: async () =>
      (await import('./pages/account-muro/account-muro.page')).AccountMuroPage,
  },
  {
    path: 'select-data-wall',
    loadComponent: async () =>
      (await import('./pages/select-data-wall/select-data-wall.page')).SelectDataWallPage,
  },
  {
    path: 'account-autoevaluacion-gcc',
    loadComponent: async () =>
      (await import('./pages/account-autoevaluacion-gcc/account-autoevaluacion-gcc.page'))
        .AccountAutoevaluacionGCCPage,
  },
  ...innerScreenPaths.map((path) => ({ path, children: [] })),
];
