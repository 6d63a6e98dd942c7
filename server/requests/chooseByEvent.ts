import type { Message } from '@bufbuild/protobuf';
import type { Rankings } from '../rank/Rankings';
import type { HandlerRow } from './Request';

/** Returns one handler for a request that several features use. The event's id decides which feature answers it. */
export function chooseByEvent(
  isOwn: (rankings: Rankings, activityId: string) => boolean,
  [mid, own]: HandlerRow,
  others: readonly HandlerRow[],
): HandlerRow {
  const other = new Map(others).get(mid) ?? own;
  const eventOf = (body: (Message & { readonly activityId?: string }) | undefined) => body?.activityId ?? '';
  return [mid, (request) => (isOwn(request.rankings, eventOf(request.body)) ? own : other)(request)];
}
