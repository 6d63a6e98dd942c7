import { createRegistry, type DescMessage, type Message } from '@bufbuild/protobuf';
import { file_candy } from './generated/candy_pb';
import { file_cards } from './generated/cards_pb';
import { file_config } from './generated/config_pb';
import { file_dicetrip } from './generated/dicetrip_pb';
import { file_envelope } from './generated/envelope_pb';
import { file_firefly } from './generated/firefly_pb';
import { EnMid } from './generated/ids_pb';
import { file_jigsaw } from './generated/jigsaw_pb';
import { file_login } from './generated/login_pb';
import { file_matches } from './generated/matches_pb';
import { file_pots } from './generated/pots_pb';
import { file_purchase } from './generated/purchase_pb';
import { file_raffle } from './generated/raffle_pb';
import { file_ranks } from './generated/ranks_pb';
import { file_save } from './generated/save_pb';
import { file_social } from './generated/social_pb';
import { file_sync } from './generated/sync_pb';
import { file_zodiac } from './generated/zodiac_pb';

/**
 * Must contain the generated file of each .proto with requests or responses. Otherwise, these messages cannot be found
 * by id.
 */
const registry = createRegistry(
  file_candy,
  file_cards,
  file_config,
  file_dicetrip,
  file_envelope,
  file_firefly,
  file_jigsaw,
  file_login,
  file_matches,
  file_pots,
  file_purchase,
  file_raffle,
  file_ranks,
  file_save,
  file_social,
  file_sync,
  file_zodiac,
);

export function idName(id: number): string | undefined {
  return EnMid[id];
}

/** Converts the name of a message id to the name of the message: "MID_NC_IAP_BUY" becomes "NcIapBuy". */
export function messageName(idName: string): string {
  return idName
    .replace('MID_', '')
    .split('_')
    .map((piece) => piece.charAt(0).toUpperCase() + piece.slice(1).toLowerCase())
    .join('');
}

/** Schema of the message with this id. undefined if the id is unknown or has no message. */
export function messageClassFrom(id: number): DescMessage | undefined {
  const name = idName(id);
  return name === undefined ? undefined : registry.getMessage(messageName(name));
}

const idsByMessage = new Map<string, EnMid>(
  Object.values(EnMid)
    .filter((id) => typeof id === 'number')
    .map((id) => [messageName(EnMid[id]), id]),
);

/** Id of the message's type. Throws if the type has no id. */
export function idOfMessage(message: Message): EnMid {
  return idOfSchema(schemaOf(message));
}

export function idOfSchema({ typeName }: DescMessage): EnMid {
  const id = idsByMessage.get(typeName);
  if (id === undefined) throw new Error(`No id names the message ${typeName}`);
  return id;
}

/** Id of the response to a request. undefined if the request has no response. */
export function replyIdOf(id: number): EnMid | undefined {
  const name = idName(id)?.replace('NC', 'NS');
  return name === undefined ? undefined : EnMid[name as keyof typeof EnMid];
}

export function schemaOf(message: Message): DescMessage {
  const schema = registry.getMessage(message.$typeName);
  if (!schema) throw new Error(`No schema is known for ${message.$typeName}`);
  return schema;
}
