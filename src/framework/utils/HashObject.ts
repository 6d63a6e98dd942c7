/** Returns the hash of a text: a signed 32-bit number, which is the same on all devices. */
export function hashOf(text: string): number {
  let hash = 0;
  for (let index = 0; index < text.length; index++) hash = (Math.imul(31, hash) + text.charCodeAt(index)) | 0;
  return hash;
}

/** An object with a name and the hash of this name. */
export class HashObject {
  private _name = '';
  private _hash = 0;

  get name(): string {
    return this._name;
  }

  set name(name: string) {
    this._name = name;
    this._hash = hashOf(name);
  }

  get hash(): number {
    return this._hash;
  }
}
