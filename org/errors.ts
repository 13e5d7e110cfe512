/** Error response of the org: a status, and a list with one error. */
export class OrgError extends Error {
  constructor(
    readonly status: number,
    readonly errorCode: string,
    message: string,
    /** Fields of the sent record that are invalid. */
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
