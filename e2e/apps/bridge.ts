import type { NativeBridge } from '#hosts/native/NativeBridge';

/*
 * Connects the game with the app that shows it. APPS.md describes the other half, which is in the app. Copy this file if
 * your app needs another way.
 */

type Value = string | number | boolean;

declare global {
  interface Window {
    /** The object that an Android app adds to its web view. */
    nativeApp?: { call(name: string, values: string): string };
    /** The app calls this function to send an event to the game. */
    sendToGame(event: string, text: string): void;
  }
}

const listeners = new Map<string, ((text: string) => void)[]>();
window.sendToGame = (event, text) => {
  for (const listener of listeners.get(event) ?? []) listener(text);
};

/** Calls the app, and returns its answer. Throws an error if the app does not know the name. */
function callApp(name: string, ...values: readonly Value[]): unknown {
  const list = JSON.stringify(values);
  // On iPhones, `prompt` is the only function that waits for the app.
  const answer = window.nativeApp ? window.nativeApp.call(name, list) : prompt(name, list);
  if (!answer) throw new Error(`The app does not know "${name}".`);
  return JSON.parse(answer);
}

export const app: NativeBridge = {
  get os() {
    return window.nativeApp ? 'Android' : 'iOS';
  },
  callStatic: (className, method, ...values) => callApp(`${className}.${method}`, ...values),
  on: (event, listener) => void listeners.set(event, [...(listeners.get(event) ?? []), listener]),
  send: (event, text) => void callApp(event, text),
};
