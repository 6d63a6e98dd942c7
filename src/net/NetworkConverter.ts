import type { DescMessage } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';

const schemas = pb as unknown as Record<string, DescMessage | undefined>;

/** Finds the message that travels under an id: `MID_NC_IAP_BUY` carries an `NcIapBuy`. */
export class NetworkConverter {
  static hasCmd(id: number): boolean {
    return pb.EnMid[id] !== undefined;
  }

  static verifyCmd(id: number): boolean {
    return NetworkConverter.messageClassFrom(id) !== undefined;
  }

  static messageClassFrom(id: number): DescMessage | undefined {
    const name = pb.EnMid[id];
    return name === undefined ? undefined : schemas[`${messageName(name)}Schema`];
  }

  /** The id of the reply to a request, when the server has one. */
  static replyIdOf(id: pb.EnMid): pb.EnMid | undefined {
    const name = pb.EnMid[id]?.replace('NC', 'NS');
    return name === undefined ? undefined : (pb.EnMid as unknown as Record<string, pb.EnMid | undefined>)[name];
  }
}

function messageName(id: string): string {
  return id
    .replace('MID_', '')
    .split('_')
    .map((piece) => piece.charAt(0).toUpperCase() + piece.slice(1).toLowerCase())
    .join('');
}
