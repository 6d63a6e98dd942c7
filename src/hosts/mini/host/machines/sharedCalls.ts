import type { Machine } from '../Machine';

/** Functions that need no adapter: if the runtime has them, they are used as on WeChat. */
const SHARED_CALLS = [
  'onShow',
  'onHide',
  'onWindowResize',
  'onError',
  'onUnhandledRejection',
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

export function pickSharedCalls(runtime: SharedCalls): SharedCalls {
  const calls = SHARED_CALLS.flatMap((name) => {
    const call = runtime[name] as ((...options: unknown[]) => unknown) | undefined;
    return call ? [[name, call.bind(runtime)]] : [];
  });
  return Object.fromEntries(calls) as SharedCalls;
}
