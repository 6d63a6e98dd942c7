/**
 * Fields that the publisher's game server may not know, by message. They only make the game better: without them, no
 * progress and no purchase is lost. server/scenarios/agreedMessages.test.ts plays without them.
 */
export const additions: Readonly<Record<string, readonly string[]>> = {
  // Tells which order a payment belongs to. Without it, the player can get another unpaid pack with the same price.
  NcIosIapVerify: ['orderId'],
  // Tells whether tools of a live event were ordered in the current event run.
  PayOrder: ['time'],
};
