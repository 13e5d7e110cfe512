/** What the user reads when a request was refused or got no answer. */
export const failedRequest = (task: string) =>
  `Error en la peticion para ${task}, por favor compruebe su conexión o vuelva a intentarlo más tarde.`;
