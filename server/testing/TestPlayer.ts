import { type DescMessage, isMessage, type MessageShape } from '@bufbuild/protobuf';
import type { ServerError } from '@colyseus/core';
import { Client, type Room } from 'colyseus.js';
import { PLAYER_PART } from '#data/models/saveParts';
import { deviceSeconds, newMessageId } from '#net/envelope';
import { makeTicket } from '#net/joinTicket';
import { EnErrorCode, pbVersion } from '#schema/apiMsg';
import { decode, encode, type Loose, make } from '#schema/codec';
import { idOfMessage, messageClassFrom, schemaOf } from '#schema/messages';
import {
  EnMid,
  type NcMessage,
  NcMessageSchema,
  type NcUserSaveData,
  NcUserSaveDataSchema,
  type NsMessage,
  NsMessageSchema,
  type NsUserData,
  NsUserDataSchema,
  type UserData,
  UserDataSchema,
} from '#schema/pb';
import { digestOf, digestOfServed } from '../save/digestOf';
import { splitSave } from '../save/saveParts';
import { md5 } from '../sign';
import { eventually } from './eventually';

interface State {
  readonly player: { readonly userInfo: { readonly uid: string; readonly token: string; readonly isNew: boolean } };
}

/** Milliseconds until a request without a response ends. Long, because a busy machine answers late. */
const ANSWER_TIMEOUT_MS = 12_000;

/** A client for tests. It uses a real socket, but not the game's code for saving. */
export class TestPlayer {
  uid = '';
  token = '';
  room: Room<State> | undefined;
  state: ReturnType<TestPlayer['readState']> | undefined;
  left: Promise<number> | undefined;
  readonly pushes: NsMessage[] = [];
  private readonly unanswered = new Map<string, (reply: NsMessage) => void>();

  constructor(private readonly address: string) {}

  /**
   * Logs in with `uid` and `token` if they are set. Otherwise creates a guest. If the player has a session already,
   * continues it.
   */
  async join(options: object = {}): Promise<this> {
    const ticket = this.uid && makeTicket(this.uid, this.token, deviceSeconds(), newMessageId());
    const client = new Client(`ws://${this.address}`, ticket ? { headers: { Authorization: `Bearer ${ticket}` } } : {});
    const record = { type: ticket ? 1 : 2, data: {}, vPb: pbVersion, os: 'test', ...options };
    try {
      return await this.enter(await client.create<State>('SingleRoom', record));
    } catch (error) {
      const { code, message } = error as ServerError;
      if (code !== EnErrorCode.CODE_NEED_RECONNECT_ROOM) throw error;
      return eventually(() => this.rejoin(JSON.parse(message).reconnectToken));
    }
  }

  /** Tries once to continue a session. */
  async rejoin(token = this.room?.reconnectionToken ?? ''): Promise<this> {
    return this.enter(await new Client(`ws://${this.address}`).reconnect<State>(token));
  }

  /**
   * Sends a request and resolves with the response. undefined after a timeout. If the message contains an upload without
   * digests, `completeUpload` is called first.
   */
  async sendRequest(
    message: { readonly $typeName: string } | EnMid,
    head: object = {},
    wait = ANSWER_TIMEOUT_MS,
  ): Promise<NsMessage | undefined> {
    const upload = typeof message === 'object' && uploadIn(message);
    if (upload && !upload.nowSign) Object.assign(upload, await this.completeUpload(upload));
    const request = this.request(message, head);
    const msgId = request.head?.msgId ?? '';
    return this.send(encode(NcMessageSchema, request), msgId, wait);
  }

  send(bytes: Uint8Array, msgId: string, wait = ANSWER_TIMEOUT_MS): Promise<NsMessage | undefined> {
    return new Promise((resolve) => {
      const timer = setTimeout(() => resolve(undefined), wait);
      this.unanswered.set(msgId, (reply) => {
        clearTimeout(timer);
        resolve(reply);
      });
      this.room?.sendBytes(1, bytes.slice().buffer);
    });
  }

  /** Sends a request over HTTP. It may be signed by another player. */
  async post(request: NcMessage): Promise<NsMessage> {
    const data = Buffer.from(encode(NcMessageSchema, request)).toString('base64');
    const body = new URLSearchParams({ data });
    const response = await fetch(`http://${this.address}/ormel/api/msg`, { method: 'POST', body });
    return decode(NsMessageSchema, Buffer.from(await response.text(), 'base64'));
  }

  /** Creates a signed request. `head` overrides fields of the message head. */
  request(message: { readonly $typeName: string } | EnMid, head: object = {}): NcMessage {
    const mid = typeof message === 'number' ? message : idOfMessage(message);
    const body = typeof message === 'number' ? undefined : encode(schemaOf(message), message);
    const msgId = newMessageId();
    const cTime = deviceSeconds();
    const sign = md5(cTime, this.uid, msgId, this.token);
    return make(NcMessageSchema, { head: { uid: this.uid, cTime, msgId, sign, ...head }, body: { mid, body } });
  }

  /** Sends a request and returns the error code. 0 for success, undefined after a timeout. */
  async requestErrorCode(
    message: { readonly $typeName: string } | EnMid,
    head: object = {},
  ): Promise<number | undefined> {
    const reply = await this.sendRequest(message, head);
    return reply && (reply.bodies[0]?.errCode ?? 0);
  }

  /** Bases an upload on the current save of the server: fills in its digests, and raises its version if necessary. */
  async completeUpload(upload: NcUserSaveData): Promise<NcUserSaveData> {
    const { version: preVersion, data } = await this.save();
    const known = splitSave(data ?? make(UserDataSchema));
    const playerData = { ...data?.playerData, ...upload.data?.playerData };
    const whole = make(UserDataSchema, { ...upload.data, playerData });
    const validData = [...new Set([PLAYER_PART, ...upload.validData])];
    const sent = splitSave(whole);
    const parts = new Map([...known, ...validData.map((no): [number, Uint8Array] => [no, sent.get(no) ?? EMPTY])]);
    const signs = { preSign: digestOfServed(data ?? make(UserDataSchema)), nowSign: digestOf(parts) };
    const version = Math.max(upload.version, preVersion + 1);
    return { ...upload, ...signs, data: whole, validData, preVersion, version };
  }

  async save(): Promise<NsUserData> {
    return partOf(await this.sendRequest(EnMid.MID_NC_USER_DATA), NsUserDataSchema);
  }

  private enter(room: Room<State>): Promise<this> {
    this.room = room;
    this.left = new Promise((resolve) => room.onLeave((code) => resolve(code)));
    room.onMessage('*', (_type, bytes: unknown) =>
      this.receive(decode(NsMessageSchema, new Uint8Array(bytes as ArrayBuffer))),
    );
    return new Promise((resolve) => {
      room.onStateChange(() => {
        // The first state is empty.
        if (!(room.state.player as Partial<State['player']>).userInfo) return;
        this.state = this.readState();
        ({ uid: this.uid, token: this.token } = room.state.player.userInfo);
        resolve(this);
      });
    });
  }

  private readState() {
    return JSON.parse(JSON.stringify(this.room?.state)) as State & {
      readonly player: {
        readonly userDataSnapshotMd5: string;
        readonly rankSettleRecordList: readonly object[];
        readonly storeCardList: readonly object[];
      };
      readonly activityList: readonly { readonly activityId: string; readonly type: number }[];
      readonly gameEexcelConfig: { readonly configDataSnapshotMd5: string };
    };
  }

  private receive(reply: NsMessage): void {
    const waiting = this.unanswered.get(reply.msgId);
    if (waiting) waiting(reply);
    else this.pushes.push(reply);
  }
}

const EMPTY = new Uint8Array();

/** Returns the message itself if it is an upload, or its `saveData`. */
function uploadIn(message: { readonly $typeName: string }): NcUserSaveData | undefined {
  if (isMessage(message, NcUserSaveDataSchema)) return message;
  return 'saveData' in message ? (message.saveData as NcUserSaveData | undefined) : undefined;
}

/** Decodes the part of the given type. Throws if the response does not contain it. */
export function partOf<Desc extends DescMessage>(reply: NsMessage | undefined, schema: Desc): MessageShape<Desc> {
  const body = reply?.bodies.find((each) => EnMid[each.mid] && schema.typeName === nameOf(each.mid));
  if (!body)
    throw new Error(
      `Expected ${schema.typeName} in the response, got the codes ${JSON.stringify(reply?.bodies.map((each) => each.errCode))}`,
    );
  return decode(schema, body.body);
}

const nameOf = (mid: number): string | undefined => messageClassFrom(mid)?.typeName;

/** Creates an upload with this save data. `more` sets other fields, such as `preVersion`. */
export function uploadOf(version: number, data: Loose<UserData>, more: Loose<NcUserSaveData> = {}): NcUserSaveData {
  const save = make(UserDataSchema, data);
  const validData = [...splitSave(save).keys()];
  return make(NcUserSaveDataSchema, {
    data: save,
    version,
    validData,
    maxPbFieldId: 41,
    ...more,
  });
}
