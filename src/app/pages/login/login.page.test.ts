import { HttpFailure } from '../../device/native-http';
import { ProfileNotServed } from '../../services/session/salesforce.service';
import { signInErrorMessage } from './login.page';

const notFromSalesforce = /^La red no deja llegar a Salesforce/;
const unknownReason = /^No se ha podido iniciar la sesión/;

const refused = (error_description: string) =>
  new HttpFailure(400, JSON.stringify({ error: 'invalid_grant', error_description }));

it.each([
  [refused('authentication failure'), /^Usuario o contraseña incorrectos$/],
  [refused('ip restricted'), /^Salesforce no le permite entrar desde esta red/],
  [refused('invalid hours'), /^Salesforce no le permite entrar \(invalid hours\)/],
  [new HttpFailure(0, ''), /^No se ha podido conectar con Salesforce/],
  [new ProfileNotServed(), /^Su perfil no tiene acceso a Velmo/],
  [new HttpFailure(400, '[{"message":"No such column"},{"message":"b"}]'), /^No such column\nb$/],
  [new HttpFailure(400, '{"error":"inactive_org"}'), /no le permite entrar \(inactive_org\)/],
  [new HttpFailure(503, '<html>'), /^Salesforce no está disponible/],
  [new HttpFailure(403, '<html>'), notFromSalesforce],
  [new SyntaxError('Unexpected token <'), notFromSalesforce],
  [new HttpFailure(400, ''), unknownReason],
  [new HttpFailure(400, '[]'), unknownReason],
  [new HttpFailure(400, 'null'), unknownReason],
  [new Error('store'), unknownReason],
])('Sign-in page: the message for the error "%s" matches %s', (error, reason) => {
  expect(signInErrorMessage(error)).toMatch(reason);
});
