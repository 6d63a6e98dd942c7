import type { Machine } from '../Machine';

/** Calls that phone makers document with the parameters of WeChat. */
const PASSED_ON = [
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

export type PassedOn = Pick<Machine, (typeof PASSED_ON)[number]>;

/** Returns those of the calls that the runtime has. */
export function passedOn(runtime: PassedOn): PassedOn {
  const calls = PASSED_ON.flatMap((name) => {
    const call = runtime[name] as ((...options: unknown[]) => unknown) | undefined;
    return call ? [[name, call.bind(runtime)]] : [];
  });
  return Object.fromEntries(calls) as PassedOn;
}
