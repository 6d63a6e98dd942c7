import { Logger } from '#framework/Logger';
import { nativeHost } from './NativeBridge';

/** Class and method, for each system whose app has them. */
export interface AppMethod {
  readonly Android?: readonly [className: string, method: string];
  readonly iOS?: readonly [className: string, method: string];
}

export const isAndroid = (): boolean => nativeHost.bridge?.os === 'Android';
export const isIOS = (): boolean => nativeHost.bridge?.os === 'iOS';

type Values = readonly (string | number | boolean)[];

/** Nothing comes back where the app has no such method; older apps lack some. */
export const callApp = (method: AppMethod, ...values: Values): unknown => reach(method, values)?.answer;

/** For questions whose answer comes as an event. False: nobody has heard the question, so no answer will come. */
export const askApp = (method: AppMethod, ...values: Values): boolean => reach(method, values) !== undefined;

function reach(method: AppMethod, values: Values): { readonly answer: unknown } | undefined {
  const { bridge } = nativeHost;
  const names = bridge && method[bridge.os];
  if (!names) return undefined;
  try {
    return { answer: bridge.callStatic(names[0], names[1], ...values) };
  } catch (error) {
    Logger.warn(`The app could not be asked for "${names.join('.')}".`, error);
    return undefined;
  }
}

export const hearApp = (event: string, hear: (text: string) => void): void => nativeHost.bridge?.on(event, hear);

export const tellApp = (event: string, text = ''): void => nativeHost.bridge?.send(event, text);

export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

/** What is no number counts as 0, and that as a failure. */
export const numberOf = (value: unknown): number => Number.parseInt(textOf(value), 10) || 0;

/** Nothing when the text cannot be read. It may hold credentials, so it never gets into the log. */
export function recordOf(text: unknown): Readonly<Record<string, unknown>> | undefined {
  try {
    const record: unknown = JSON.parse(textOf(text));
    return typeof record === 'object' && record ? (record as Record<string, unknown>) : undefined;
  } catch {
    Logger.warn('The app has sent a record that cannot be read.');
    return undefined;
  }
}
