import type { Callbacks } from '#hosts/mini/MiniGame';

/** Calls of a runtime's double that say yes, or no; later, as a real one does. */
export const yes =
  <Answer>(answer: Answer) =>
  ({ success }: Callbacks<Answer>): void =>
    void setTimeout(() => success?.(answer));

export const no =
  (errCode: number) =>
  ({ fail }: Callbacks<never>): void =>
    void setTimeout(() => fail?.({ errCode, errMsg: `no: ${errCode}` }));
