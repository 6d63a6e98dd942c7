/*
 * Replays one HTTP request through two simulated hours and expects a refusal each time, although
 * the device clock is an hour off.
 */
import { expect, test } from 'vitest';
import { make } from '#schema/codec';
import { NcHeadSchema } from '#schema/pb';
import { SeenRequests } from './SeenRequests';

const START = 1_000_000;

test.each([
  ['an hour ahead', 3600],
  ['an hour behind', -3600],
])('accepts a request over HTTP only once if the clock of the device is %s', (_case, ahead) => {
  let now = START;
  const requests = new SeenRequests(() => now);
  const register = (msgId: string, isFromRoom: boolean) =>
    requests.register(make(NcHeadSchema, { uid: 'a', msgId, cTime: START + ahead }), new Uint8Array(), isFromRoom);
  // The server learns the offset of the clock from this request.
  register('room', true);
  // Has its own message id, so the room request does not make it a duplicate.
  register('http', false);
  // When the device is ahead, the server's clock reaches `cTime` after 3600 s, within this range.
  for (; now < START + 2 * 3600; now += 60) expect(() => register('http', false), `${now - START} s`).toThrow();
});
