/*
 * Tracks one progress record per commission. Loading goes through the config table instead of the
 * save, so each configured commission gets a record, with or without stored progress. Saving then
 * writes only the records that report `needsSaving`.
 */
import { create } from '@bufbuild/protobuf';
import { EntrustModel } from '#config/generated/models';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';
import { EntrustData } from './EntrustData';

/** Part 38 of the save: the player's progress in the commissions. */
export class UserEntrustDataModel implements ISerializationModel<pb.UserEntrustData> {
  private readonly entrustMap = new Map<string, EntrustData>();

  get entrusts(): EntrustData[] {
    return [...this.entrustMap.values()];
  }

  getOrCreateEntrustData(id: string): EntrustData {
    const data = this.entrustMap.get(id) ?? new EntrustData(id);
    this.entrustMap.set(id, data);
    return data;
  }

  getEntrust(id: string): EntrustData | undefined {
    return this.entrustMap.get(id);
  }

  /**
   * `linkEntrustId` points back to the predecessor: if B links to A, asking for the one after A
   * returns B. If several link to the same id, the first in map order wins.
   */
  getNextEntrust(id: string): EntrustData | undefined {
    return this.entrusts.find((data) => data.linkEntrustId === id);
  }

  serialization(): pb.UserEntrustData {
    const saved = this.entrusts.filter((data) => data.needsSaving);
    return create(pb.UserEntrustDataSchema, { entrustDatas: saved.map((data) => data.serialization()) });
  }

  deserialization(message: pb.UserEntrustData | undefined): this {
    const stored = new Map(message?.entrustDatas.map((data) => [data.id, data]));
    for (const row of EntrustModel.modelsArray) {
      const data = this.getOrCreateEntrustData(row.id);
      // Stored ids without a table row are never looked up, so their progress is dropped at the
      // next save.
      const saved = stored.get(row.id);
      if (saved) data.deserialization(saved);
    }
    return this;
  }
}
