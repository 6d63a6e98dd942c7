/*
 * Sets up a pass event in which the `Main` ranking can be opened without a server. It supplies the
 * prefabs and controllers to the event's stage, then replaces `sendAsync` so that requests go to
 * the test's handler. The handler's reply is encoded and parsed again, so the code under test
 * receives a real `NetworkResponse`.
 */
import type { Message } from '@bufbuild/protobuf';
import { vi } from 'vitest';
import avatar from '#content/prefabs/remote/-passCard/-mainPassCard/rank/prefab/avatar';
import awards from '#content/prefabs/remote/-passCard/-mainPassCard/rank/prefab/main_rank_award_view';
import row from '#content/prefabs/remote/-passCard/-mainPassCard/rank/prefab/main_rank_item';
import lists from '#content/prefabs/remote/-passCard/-mainPassCard/rank/prefab/main_rank_view';
import groups from '#content/prefabs/remote/-passCard/-mainPassCard/rank/prefab/main_slt_group_view';
import { PromiseError } from '#framework/async/PromiseError';
import { classByName, type NewClass } from '#framework/classes/registry';
import { PrefUtils } from '#framework/host/PrefUtils';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { NetworkManager } from '#net/NetworkManager';
import { NetworkRequest } from '#net/NetworkRequest';
import { NetworkResponse } from '#net/NetworkResponse';
import { type OpenPass, openPass } from '#pass/testing/openPass';
import { encode, make } from '#schema/codec';
import { idOfMessage, schemaOf } from '#schema/messages';
import { type NsBody, NsMessageSchema } from '#schema/pb';
import '#framework/views/ViewAnimators';
import '../prizePopups';
import '../register';

/** A response, an error code, or undefined if the server does not respond. */
export type Reply = Message | number | undefined;
/**
 * May answer directly or with a promise, which lets a test hold a response back.
 */
export type RequestHandler = (request: Message | undefined) => Reply | Promise<Reply>;

/** Prepares the ranking of the garden pass for a test. `answer` returns the responses of the server. */
export function openRanking(handleRequest: RequestHandler): OpenPass {
  const event = openPass();
  const templates = { avatar, main_rank_item: row, main_rank_view: lists, main_slt_group_view: groups };
  for (const [name, draft] of Object.entries({ ...templates, main_rank_award_view: awards })) {
    event.stage.prefab(`remote/-passCard/-mainPassCard/rank/prefab/${name}`, draft);
  }
  // `classByName` depends on the imports for side effects above, which register the classes as
  // they load.
  for (const name of ['MainRank', 'MainSltGroup', 'MainRankAward']) {
    event.stage.controller(classByName(`${name}ViewController`) as NewClass<BaseViewController>);
  }
  // The key begins with the `rulesSeenKey` that `register.ts` passes for `Main`, so the two
  // strings belong together.
  PrefUtils.setBool('Main_first_open1', true);
  NetworkManager.setupDefaultBaseURL('http://game');
  // A `function` rather than an arrow, because `this` has to be the request being sent. The spy
  // sits on the prototype and so affects all requests until the mocks are restored.
  vi.spyOn(NetworkRequest.prototype, 'sendAsync').mockImplementation(async function (this: NetworkRequest) {
    const reply = await handleRequest(this.rawData);
    // Just undefined counts as silence. The number 0 goes on and becomes a response with code 0.
    if (reply === undefined) throw PromiseError.errorWith('No answer.');
    // A numeric reply such as 5 becomes `{ mid: this.cmd, code: 5 }`. A message takes its `mid`
    // from its own type instead, not from the request.
    const body: Partial<NsBody> =
      typeof reply === 'number'
        ? { mid: this.cmd, code: reply }
        : { mid: idOfMessage(reply), body: encode(schemaOf(reply), reply) };
    this.response = NetworkResponse.parseMessage(this.cmd, make(NsMessageSchema, { bodies: [body] }));
    // The response is stored before this check, so it can still be read from the request after a
    // refusal. The cast relies on refusals coming from numeric replies.
    if (!this.response.isSuccess) throw PromiseError.errorWith('Refused.', reply as number);
    return this;
  });
  return event;
}
