/** A refusal as the org words it: a status and a list with one error. */
export class OrgError extends Error {
  constructor(
    readonly status: number,
    readonly errorCode: string,
    message: string,
    /** Those of a written record that are wrong. */
    readonly fields?: string[],
  ) {
    super(message);
  }

  get body() {
    return [{ message: this.message, errorCode: this.errorCode, fields: this.fields }];
  }
}

export const notFound = () =>
  new OrgError(404, 'NOT_FOUND', 'The requested resource does not exist');
