import { create, type DescField, type Message, ScalarType, toBinary } from '@bufbuild/protobuf';
import { md5 } from '#framework/md5';
import { ports } from '#framework/ports';
import * as pb from '#schema/pb';
import { NetworkConverter } from './NetworkConverter';

/** Asked before there is an account, or whoever asks. */
const UNSIGNED: readonly pb.EnMid[] = [pb.EnMid.MID_NC_GAME_CONFIG, pb.EnMid.MID_NC_GAME_VERSION_CONFIG];

/** Five hexadecimal digits; the reply carries them back. */
export const newMessageId = (): string =>
  Math.floor(Math.random() * 0x100000)
    .toString(16)
    .padStart(5, '0');

export const deviceSeconds = (): number => Math.floor(ports.clock.now() / 1000);

/** Everything the server is told of the client, under its own name, signed once there is an account. */
export function makeHead(
  cmd: pb.EnMid,
  parameters: ReadonlyMap<string, unknown>,
  msgId: string,
  cTime: number,
): pb.NcHead {
  const head = create(pb.NcHeadSchema);
  for (const [name, value] of parameters) if (name !== 'token') setField(head, name, value);
  head.cTime = cTime;
  head.msgId = msgId;
  const uid = parameters.get('uid');
  const token = parameters.get('token');
  if (uid && token && !UNSIGNED.includes(cmd)) head.sign = md5(`${cTime}${uid}${msgId}${token}`);
  return head;
}

function setField(head: pb.NcHead, name: string, value: unknown): void {
  const field = pb.NcHeadSchema.fields.find((each) => each.localName === name);
  if (!field || value === undefined || value === null) return;
  (head as unknown as Record<string, unknown>)[name] = converted(field, value);
}

/** Parameters come from platforms and addresses, as texts or numbers. */
function converted(field: DescField, value: unknown): unknown {
  return field.fieldKind === 'scalar' && field.scalar === ScalarType.STRING ? String(value) : Number(value);
}

export type Encoded = { readonly bytes: Uint8Array } | { readonly problem: string };

/** Encodes a message with the class that its id names, or tells why it cannot travel under this id. */
export function encodeMessage(cmd: pb.EnMid, message: Message): Encoded {
  const name = pb.EnMid[cmd]?.replace('MID_', '') ?? cmd;
  const schema = NetworkConverter.messageClassFrom(cmd);
  if (!schema) return { problem: `Cmd ${cmd} has no match pb message class.` };
  if (message.$typeName !== schema.typeName) {
    return { problem: `Message class ${name} verify failed: it is a ${message.$typeName}` };
  }
  try {
    return { bytes: toBinary(schema, message) };
  } catch (error) {
    return { problem: `Message class ${name} verify failed: ${error instanceof Error ? error.message : error}` };
  }
}

export function makeBody(cmd: pb.EnMid, bytes?: Uint8Array): pb.NcBody {
  return create(pb.NcBodySchema, { mid: cmd, body: bytes });
}
