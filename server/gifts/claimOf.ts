/** Key of the claim for a received gift. */
export const claimOf = (recordId: string): string => `got:${recordId}`;
