import { HttpFailure } from '../../device/native-http';
import { failedRequestMessage } from './messages';

const refusal = (...refusals: string[]) =>
  JSON.stringify(refusals.map((message) => ({ message, errorCode: message })));
const limitMessage =
  'Salesforce no admite más operaciones de su empresa en este momento. Inténtelo dentro de unos minutos y, si se repite, avise a su administrador.';
const expiredPasswordMessage =
  'Su contraseña ha caducado. Cámbiela en Salesforce, con un navegador, y vuelva a entrar.';
const retryAdvice = 'por favor compruebe su conexión o vuelva a intentarlo más tarde.';

it.each([
  [400, refusal('El mes está cerrado'), ': El mes está cerrado'],
  [
    400,
    refusal('Nombre demasiado largo', 'Falta el NIF'),
    ': Nombre demasiado largo\nFalta el NIF',
  ],
  [400, refusal('DUPLICATES_DETECTED'), ': Ya existe otro igual o muy parecido.'],
  [403, refusal('REQUEST_LIMIT_EXCEEDED'), `: ${limitMessage}`],
  [403, refusal('INVALID_OPERATION_WITH_EXPIRED_PASSWORD'), `: ${expiredPasswordMessage}`],
  [401, refusal('INVALID_OPERATION_WITH_EXPIRED_PASSWORD'), `: ${expiredPasswordMessage}`],
  [
    400,
    JSON.stringify([
      {
        errorCode: 'STRING_TOO_LONG',
        message: 'Nombre: data value too large: a: =b (max length=40)',
      },
    ]),
    ': Texto demasiado largo: caben 40 caracteres en «Nombre»',
  ],
  [500, refusal('Apex'), `, ${retryAdvice}`],
  [401, refusal('INVALID_SESSION_ID'), ', por favor inicie sesión de nuevo: la suya ha caducado.'],
  [502, '<html>', `, ${retryAdvice}`],
  [400, '[]', `, ${retryAdvice}`],
])(
  'After a request has failed with status %i and the response %s, the error message ends with "%s"',
  (status, error, ending) => {
    expect(failedRequestMessage('grabar', new HttpFailure(status, error))).toBe(
      `Error en la peticion para grabar${ending}`,
    );
  },
);
