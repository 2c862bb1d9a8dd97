import { newRepeatKey } from './newRepeatKey';

/** Gives the same content the same key, so that what is sent twice is done once. */
export class Attempt {
  private content = '';
  private key = '';

  keyFor(body: object): string {
    const content = JSON.stringify(body);
    if (content !== this.content) this.key = newRepeatKey();
    this.content = content;
    return this.key;
  }
}
