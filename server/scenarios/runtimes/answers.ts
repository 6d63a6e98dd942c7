import type { Callbacks } from '#hosts/mini/MiniGame';

/**
 * Creates test doubles of runtime functions that succeed (`yes`) or fail (`no`), asynchronously as in a real runtime.
 */
export const yes =
  <Answer>(answer: Answer) =>
  ({ success }: Callbacks<Answer>): void =>
    void setTimeout(() => success?.(answer));

export const no =
  (errCode: number) =>
  ({ fail }: Callbacks<never>): void =>
    void setTimeout(() => fail?.({ errCode, errMsg: `no: ${errCode}` }));
