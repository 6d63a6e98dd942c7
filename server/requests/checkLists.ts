import { isMessage, type Message } from '@bufbuild/protobuf';
import { EnErrorCode } from '#schema/apiMsg';
import { UserDataSchema } from '#schema/pb';
import { Refusal } from '../Refusal';

/** Largest number of entries in all lists of a request together. The lists of the save are not counted. */
const MAX_ENTRIES = 1000;

/** Refuses a request whose lists have too many entries in total. Saves are not counted. */
export function checkLists(request: Message): void {
  const count = entriesIn(request);
  if (count > MAX_ENTRIES) throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `a request with ${count} entries`);
}

function entriesIn(value: unknown): number {
  if (Array.isArray(value)) return value.reduce((sum: number, each) => sum + entriesIn(each), value.length);
  if (!isMessage(value) || isMessage(value, UserDataSchema)) return 0;
  return Object.values(value).reduce((sum: number, each) => sum + entriesIn(each), 0);
}
