import type { RunRecord } from '#activity/BaseActivityController';
import { PlayerManager } from '#data/PlayerManager';

/**
 * Creates the record of a live event that the game server does not know. It is stored in `SaveNotes` by its name.
 * `defaults` contains the first values of its fields. The returned function finds the record in the current save.
 *
 *     const kiteData = notedRecord('kite', { activityId: '', points: 0, claimed: [] as string[] });
 */
export function notedRecord<Fields extends { activityId: string }>(
  name: string,
  defaults: Fields,
): () => (Fields & RunRecord) | undefined {
  class NotedRecord implements RunRecord {
    declare readonly activityId: string;

    constructor(stored: object = {}) {
      this.startAfresh(stored);
    }

    startAfresh(first: object): void {
      Object.assign(this, JSON.parse(JSON.stringify(defaults)), first);
    }
  }
  return () => {
    const records = PlayerManager.instance?.userResData.notes.eventRecords;
    if (!records) return undefined;
    const stored = records[name];
    const record = stored instanceof NotedRecord ? stored : new NotedRecord(stored);
    records[name] = record;
    // TypeScript does not know the fields, because they are added at runtime.
    return record as unknown as Fields & RunRecord;
  };
}
