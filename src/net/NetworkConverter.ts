import type { DescMessage } from '@bufbuild/protobuf';
import { idName, messageClassFrom } from '#schema/messages';

/** Finds the message type that belongs to a message id. Example: `MID_NC_IAP_BUY` belongs to `NcIapBuy`. */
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
