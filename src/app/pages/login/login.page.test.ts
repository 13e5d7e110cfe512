import { HttpFailure } from '../../device/native-http';
import { ProfileNotServed } from '../../services/salesforce.service';
import { reasonOf } from './login.page';

it.each([
  [new HttpFailure(400, '{"error":"invalid_grant"}'), 'Usuario o contraseña incorrectos'],
  [new HttpFailure(0, ''), 'No se ha podido conectar con Salesforce'],
  [new ProfileNotServed(), 'Tu perfil no tiene acceso a Velmo'],
  [new HttpFailure(400, '[{"message":"No such column"},{"message":"b"}]'), 'No such column'],
  [new HttpFailure(400, '{"error":"invalid_client_id"}'), undefined],
  [new HttpFailure(502, '<html>'), undefined],
  [new Error('store'), undefined],
])('%s is told as %s', (error, reason) => {
  expect(reasonOf(error)).toBe(reason);
});
