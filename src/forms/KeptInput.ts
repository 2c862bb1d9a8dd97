import { storage } from '@/core/storage';

const inputs = new Map<string, object>();

/**
 * What was in a form when an expired sign-in took its user away. He finds it there when he has signed in again
 * and opens the same form.
 */
export class KeptInput<Input extends object> {
  private key: string;
  /** Nothing, unless that has happened. */
  input: Input | undefined;

  constructor(...form: unknown[]) {
    this.key = JSON.stringify([String(storage.getUserId()), storage.loadProject(), ...form]);
    this.input = inputs.get(this.key) as Input | undefined;
    inputs.delete(this.key);
  }

  /** For a page that goes: a user who is still signed in has left it himself. */
  keep(input: Input): void {
    if (!storage.isLogin()) inputs.set(this.key, input);
  }
}
