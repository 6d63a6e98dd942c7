import type { Machine } from '../Machine';

/** Calls that are used in the same way as WeChat's, if the runtime has them. */
const SHARED_CALLS = [
  'onShow',
  'onHide',
  'getFileSystemManager',
  'downloadFile',
  'createInnerAudioContext',
  'showKeyboard',
  'hideKeyboard',
  'onKeyboardInput',
  'offKeyboardInput',
  'onKeyboardComplete',
  'offKeyboardComplete',
] as const satisfies readonly (keyof Machine)[];

export type SharedCalls = Pick<Machine, (typeof SHARED_CALLS)[number]>;

/** Returns the calls in `SHARED_CALLS` that the runtime has. */
export function pickSharedCalls(runtime: SharedCalls): SharedCalls {
  const calls = SHARED_CALLS.flatMap((name) => {
    const call = runtime[name] as ((...options: unknown[]) => unknown) | undefined;
    return call ? [[name, call.bind(runtime)]] : [];
  });
  return Object.fromEntries(calls) as SharedCalls;
}
