import type { Message } from '@bufbuild/protobuf';
import type { Rankings } from '../rank/Rankings';
import type { HandlerRow } from './Request';

/** Returns a handler for a message that several features share. The event's id decides which handler runs. */
export function chooseByEvent(
  isOwn: (rankings: Rankings, activityId: string) => boolean,
  [mid, own]: HandlerRow,
  others: readonly HandlerRow[],
): HandlerRow {
  const other = new Map(others).get(mid) ?? own;
  const eventOf = (body: (Message & { readonly activityId?: string }) | undefined) => body?.activityId ?? '';
  return [mid, (request) => (isOwn(request.rankings, eventOf(request.body)) ? own : other)(request)];
}
