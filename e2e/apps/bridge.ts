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
  const answer = window.nativeApp
    ? window.nativeApp.call(name, JSON.stringify(values))
    : requestAnswer(name, ...values);
  if (!answer) throw new Error(`The app does not know "${name}".`);
  return JSON.parse(answer);
}

/**
 * Returns the answer of an iPhone app, which gets the call as a request to the address of the page. The request is
 * synchronous, because the game needs the answer at once. `prompt` would wait, too, but it interrupts all sounds.
 */
function requestAnswer(...call: readonly Value[]): string {
  const request = new XMLHttpRequest();
  request.open('POST', `/call?${encodeURIComponent(JSON.stringify(call))}`, false);
  request.send();
  return request.responseText;
}

export const app: NativeBridge = {
  get os() {
    return window.nativeApp ? 'Android' : 'iOS';
  },
  callStatic: (className, method, ...values) => callApp(`${className}.${method}`, ...values),
  on: (event, listener) => void listeners.set(event, [...(listeners.get(event) ?? []), listener]),
  send: (event, text) => void callApp(event, text),
};
