import type { MessageInitShape } from '@bufbuild/protobuf';
import { make } from '#schema/codec';
import { NsGameConfigSchema } from '#schema/pb';
import { reloadTables } from '../reloadTables';

/** Simulates that the server sends these tables during the game. */
export const sendTables = (tables: MessageInitShape<typeof NsGameConfigSchema>): Promise<boolean> =>
  reloadTables({ fetchConfig: async () => make(NsGameConfigSchema, tables) });
