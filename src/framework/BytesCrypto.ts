import { binaryToString, stringToBinary } from './lists';

/**
 * Packs the tables' file: each byte mixed with those of a key that repeats. It keeps curious eyes out and protects
 * nothing. The key comes from the build, which packs the file with the same one.
 */
export class BytesCrypto {
  static encrypt(bytes: Uint8Array, keyText: string): Uint8Array {
    const key = stringToBinary(keyText);
    if (key.length === 0) throw new Error('The tables cannot be packed or unpacked without a key.');
    return bytes.map((byte, index) => byte ^ (key[index % key.length] ?? 0));
  }

  /** The same again gives back the original. */
  static decrypt(bytes: Uint8Array, keyText: string): Uint8Array {
    return BytesCrypto.encrypt(bytes, keyText);
  }

  static stringToBytes(text: string): Uint8Array {
    return stringToBinary(text);
  }

  static bytesToString(bytes: Uint8Array): string {
    return binaryToString(bytes);
  }
}
