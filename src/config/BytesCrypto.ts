/** Scrambles the packaged config against a casual look; the same operation undoes it. No protection of secrets. */
export class BytesCrypto {
  static encrypt(bytes: Uint8Array, keyText: string): Uint8Array<ArrayBuffer> {
    const key = BytesCrypto.stringToBytes(keyText);
    const scrambled = new Uint8Array(bytes);
    // The start waits for this loop: a mapping function takes twenty times as long.
    for (let at = 0; at < scrambled.length; at++) scrambled[at] = (bytes[at] ?? 0) ^ (key[at % key.length] ?? 0);
    return scrambled;
  }

  static decrypt(bytes: Uint8Array, keyText: string): Uint8Array<ArrayBuffer> {
    return BytesCrypto.encrypt(bytes, keyText);
  }

  static stringToBytes(text: string): Uint8Array<ArrayBuffer> {
    return Uint8Array.from({ length: text.length }, (_, at) => text.charCodeAt(at));
  }

  static bytesToString(bytes: Uint8Array): string {
    return Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');
  }
}
