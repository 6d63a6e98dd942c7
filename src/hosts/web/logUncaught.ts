import { Logger } from '#framework/host/Logger';

/** What runtimes report about an error. Some report only a text. */
interface ReportedError {
  readonly message?: string;
  readonly stack?: string;
}

let isLogging = false;

/**
 * Logs an error that no code has caught, with its stack. Returns false if it could not be logged. Ignores errors that
 * are reported during the call, because logging them could fail in the same way forever.
 */
export function logUncaught(error: unknown): boolean {
  if (isLogging) return false;
  isLogging = true;
  try {
    Logger.error('Uncaught error:', describe(error));
    return true;
  } catch {
    return false;
  } finally {
    isLogging = false;
  }
}

/** Returns the message and the stack as text, because the console of some runtimes doesn't print the stack of an error. */
function describe(error: unknown): unknown {
  const { message = '', stack } = (error ?? {}) as ReportedError;
  if (!stack) return error;
  // The stack contains the message in Chromium, but not in Safari and Firefox.
  return stack.includes(message) ? stack : `${message}\n${stack}`;
}

/**
 * Logs the uncaught errors and rejected promises that the events of a browser report. A logged error is not printed
 * again by the browser.
 */
export function logUncaughtEvents(target: Pick<typeof globalThis, 'addEventListener'>): void {
  target.addEventListener('error', (event) => {
    // Messages of the browser itself, such as those about ResizeObserver, have no error.
    if (event.error && logUncaught(event.error)) event.preventDefault();
  });
  target.addEventListener('unhandledrejection', (event) => {
    if (logUncaught(event.reason)) event.preventDefault();
  });
}
