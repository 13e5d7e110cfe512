import { TestBed } from '@angular/core/testing';
import { LoadingController } from '@ionic/angular';
import { HttpFailure } from '../../device/native-http';
import { DeviceScreen } from '../../device/screen';
import { UnsupportedProfile } from '../../services/session/salesforce.service';
import { LoginPage, signInErrorMessage } from './login.page';

const blockedNetworkMessage = /^La red no deja llegar a Salesforce/;
const defaultMessage = /^No se ha podido iniciar la sesión/;

const rejection = (error_description: string) =>
  new HttpFailure(400, JSON.stringify({ error: 'invalid_grant', error_description }));

it.each([
  [rejection('authentication failure'), /^Usuario o contraseña incorrectos$/],
  [rejection('ip restricted'), /^Salesforce no le permite entrar desde esta red/],
  [rejection('expired authorization code'), /^El inicio de sesión ha tardado demasiado/],
  [
    rejection('end-user denied authorization'),
    /le permite entrar \(end-user denied authorization\)/,
  ],
  [rejection('toString'), /^Salesforce no le permite entrar \(toString\)/],
  [rejection('invalid hours'), /^Salesforce no le permite entrar \(invalid hours\)/],
  [new HttpFailure(0, ''), /^No se ha podido conectar con Salesforce/],
  [new UnsupportedProfile(), /^Su perfil no tiene acceso a Velmo/],
  [new HttpFailure(400, '[{"message":"No such column"},{"message":"b"}]'), /^No such column\nb$/],
  [new HttpFailure(400, '{"error":"inactive_org"}'), /no le permite entrar \(inactive_org\)/],
  [new HttpFailure(503, '<html>'), /^Salesforce no está disponible/],
  [new HttpFailure(403, '<html>'), blockedNetworkMessage],
  [new SyntaxError('Unexpected token <'), blockedNetworkMessage],
  [new HttpFailure(400, ''), defaultMessage],
  [new HttpFailure(400, '[]'), defaultMessage],
  [new HttpFailure(400, 'null'), defaultMessage],
  [new Error('store'), defaultMessage],
])(
  'Sign-in page: after the error "%s", the user sees a message that matches %s',
  (error, reason) => {
    expect(signInErrorMessage(error)).toMatch(reason);
  },
);

it('Sign-in page: shows the error of a sign-in after the splash screen, and meanwhile accepts another answer', async () => {
  const steps: string[] = [];
  const indicator = { present: async () => undefined, dismiss: async () => true };
  TestBed.configureTestingModule({
    providers: [
      { provide: LoadingController, useValue: { create: async () => indicator } },
      { provide: DeviceScreen, useValue: { hideSplash: async () => steps.push('hide splash') } },
    ],
  });
  vi.spyOn(console, 'error').mockReturnValue();
  vi.stubGlobal('alert', () => steps.push('message'));
  const page = TestBed.runInInjectionContext(() => new LoginPage());
  const refuse = async () => Promise.reject(new HttpFailure(400, '{"error":"access_denied"}'));
  const secondAnswer = vi.fn(refuse);
  await Promise.all([page.login(refuse), page.login(secondAnswer)]);
  expect(steps[0]).toBe('hide splash');
  expect(secondAnswer).toHaveBeenCalledOnce();
});
