import { HttpFailure } from '../../device/native-http';
import { failedRequest } from './messages';

const refusal = (errorCode: string) =>
  JSON.stringify([{ message: 'El mes está cerrado', errorCode }]);
const tryLater = 'por favor compruebe su conexión o vuelva a intentarlo más tarde.';

it.each([
  [400, refusal('FIELD_CUSTOM_VALIDATION_EXCEPTION'), ': El mes está cerrado'],
  [400, refusal('INVALID_FIELD'), `, ${tryLater}`],
  [401, refusal('INVALID_SESSION_ID'), ', por favor inicie sesión de nuevo: la suya ha caducado.'],
  [502, '<html>', `, ${tryLater}`],
  [400, '[]', `, ${tryLater}`],
])('after status %i with %s the user reads "%s"', (status, error, told) => {
  expect(failedRequest('grabar', new HttpFailure(status, error))).toBe(
    `Error en la peticion para grabar${told}`,
  );
});
