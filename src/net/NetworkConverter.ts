import type { DescMessage } from '@bufbuild/protobuf';
import { idName, messageClassFrom } from '#schema/messages';

/** Finds the message that travels under an id: `MID_NC_IAP_BUY` carries an `NcIapBuy`. */
export class NetworkConverter {
  static hasCmd(id: number): boolean {
    return idName(id) !== undefined;
  }

  static verifyCmd(id: number): boolean {
    return messageClassFrom(id) !== undefined;
  }

  static messageClassFrom(id: number): DescMessage | undefined {
    return messageClassFrom(id);
  }
}
