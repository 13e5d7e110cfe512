import { HttpFailure } from '../../device/native-http';
import { UnsupportedProfile } from '../../services/session/salesforce.service';
import { signInErrorMessage } from './login.page';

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
