import { make } from '#schema/codec';
import { type NsGameConfig, type NsGameVersionConfig, NsGameVersionConfigSchema } from '#schema/pb';
import type { World } from '../World';

/** Only the tables that were changed while the server runs; the game keeps its packaged ones. */
export const gameConfig = (world: World): NsGameConfig => world.config;

export function gameVersionConfig(world: World): NsGameVersionConfig {
  const { enableIosReview, enableIap, enableFirstBuyPowerFree } = world.versionConfig;
  return make(NsGameVersionConfigSchema, { enableIosReview, enableIap, enableFirstBuyPowerFree });
}
