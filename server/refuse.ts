/** Ends a request with a status and `{message}`, which the app shows. */
export class Refusal extends Error {
  constructor(
    public status: number,
    message: string,
    public body: object = { message },
  ) {
    super(message);
  }
}

export const refuse = (status: number, message: string, body?: object): never => {
  throw new Refusal(status, message, body);
};
