/** Error response of the org: an HTTP status, and a list that contains only this error. */
export class OrgError extends Error {
  constructor(
    readonly status: number,
    readonly errorCode: string,
    message: string,
    /** Names of the invalid fields in the record that the client has sent. */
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
