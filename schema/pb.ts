// All messages and enums of the .proto files: `import * as pb from '#schema/pb'`.
// A message `X` is a plain object. Pass `XSchema` to the functions in codec.ts to create, encode and decode it.
export * from './generated/candy_pb';
export * from './generated/cards_pb';
export * from './generated/config_pb';
export * from './generated/dicetrip_pb';
export * from './generated/enums_pb';
export * from './generated/envelope_pb';
export * from './generated/firefly_pb';
export * from './generated/ids_pb';
export * from './generated/jigsaw_pb';
export * from './generated/login_pb';
export * from './generated/matches_pb';
export * from './generated/pots_pb';
export * from './generated/purchase_pb';
export * from './generated/raffle_pb';
export * from './generated/ranks_pb';
export * from './generated/reward_pb';
export * from './generated/save_board_pb';
export * from './generated/save_cards_pb';
export * from './generated/save_events_pb';
export * from './generated/save_pb';
export * from './generated/social_pb';
export * from './generated/sync_pb';
export * from './generated/zodiac_pb';
