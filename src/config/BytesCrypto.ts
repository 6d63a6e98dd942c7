/**
 * Encodes the packaged config file with an XOR key, so that it cannot be read directly. This does not protect secrets.
 */
export class BytesCrypto {
  static encrypt(bytes: Uint8Array, keyText: string): Uint8Array<ArrayBuffer> {
    const key = BytesCrypto.stringToBytes(keyText);
    const scrambled = new Uint8Array(bytes);
    // A loop, because `Uint8Array.from()` with a callback is much slower and would delay the start of the game.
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
