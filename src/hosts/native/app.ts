import { Logger } from '#framework/host/Logger';
import { nativeHost } from './NativeBridge';

/** Class and method of a native call, for each system. `Android` or `iOS` is missing if that app has no such method. */
export interface AppMethod {
  readonly Android?: readonly [className: string, method: string];
  readonly iOS?: readonly [className: string, method: string];
}

export const isAndroid = (): boolean => nativeHost.bridge?.os === 'Android';
export const isIOS = (): boolean => nativeHost.bridge?.os === 'iOS';

type Values = readonly (string | number | boolean)[];

/** Calls a method of the app and returns its result. undefined if the app lacks the method. */
export const callApp = (method: AppMethod, ...values: Values): unknown => invoke(method, values)?.answer;

/** Calls a method that answers later with an event. False if the app lacks the method, so that no event will come. */
export const tryCallApp = (method: AppMethod, ...values: Values): boolean => invoke(method, values) !== undefined;

function invoke(method: AppMethod, values: Values): { readonly answer: unknown } | undefined {
  const { bridge } = nativeHost;
  const names = bridge && method[bridge.os];
  if (!names) return undefined;
  const name = names.join('.');
  const result = attempt(name, () => bridge.callStatic(names[0], names[1], ...values));
  if (result?.answer instanceof Promise) {
    Logger.warn(`callStatic has returned a promise for "${name}". It must return the answer itself.`);
  }
  return result;
}

/** Returns the app's answer to `call`. undefined if the app throws an error. */
function attempt(name: string, call: () => unknown): { readonly answer: unknown } | undefined {
  try {
    return { answer: call() };
  } catch (error) {
    Logger.warn(`The app could not be asked for "${name}".`, error);
    return undefined;
  }
}

export const onAppEvent = (event: string, listener: (text: string) => void): void =>
  nativeHost.bridge?.on(event, listener);

/** Sends an event to the app. False if the app refuses it, so that no answer will come. */
export function sendToApp(event: string, text = ''): boolean {
  const { bridge } = nativeHost;
  return bridge !== undefined && attempt(event, () => bridge.send(event, text)) !== undefined;
}

export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** Converts a value to a whole number. 0 if it is not a number. */
export const numberOf = (value: unknown): number => Number.parseInt(textOf(value), 10) || 0;

/** Parses a JSON object. undefined if that fails. The text is never logged, because it may contain secrets. */
export function recordOf(text: unknown): Readonly<Record<string, unknown>> | undefined {
  try {
    const record: unknown = JSON.parse(textOf(text));
    return typeof record === 'object' && record ? (record as Record<string, unknown>) : undefined;
  } catch {
    Logger.warn('The app has sent a record that cannot be read.');
    return undefined;
  }
}
