import type { Message } from '@bufbuild/protobuf';
import type { Rankings } from '../rank/Rankings';
import type { Row } from './Request';

/** Several features speak with the same messages; the event's id tells whose a request is. */
export function ownOrOther(
  isOwn: (rankings: Rankings, activityId: string) => boolean,
  [mid, own]: Row,
  others: readonly Row[],
): Row {
  const other = new Map(others).get(mid) ?? own;
  const eventOf = (body: (Message & { readonly activityId?: string }) | undefined) => body?.activityId ?? '';
  return [mid, (request) => (isOwn(request.rankings, eventOf(request.body)) ? own : other)(request)];
}
