/** 32 bits with sign; the same text gives the same number everywhere. */
export function hashOf(text: string): number {
  let hash = 0;
  for (let index = 0; index < text.length; index++) hash = (Math.imul(31, hash) + text.charCodeAt(index)) | 0;
  return hash;
}

/** Something with a name, found by the hash of it: equal names count as the same thing. */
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
