export interface ServerLog {
  info(line: string): void;
  error(line: string, error?: unknown): void;
}

/** Limits the length of a line, because a line can contain text from a client. */
const MAX_LINE_LENGTH = 300;

/** Returns a log that shortens each `line` and replaces its line breaks with spaces. */
export const withSafeLines = (log: ServerLog): ServerLog => ({
  info: (line) => log.info(inOneLine(line)),
  error: (line, error) => log.error(inOneLine(line), error),
});

const inOneLine = (text: string): string => text.slice(0, MAX_LINE_LENGTH).replace(/\p{C}+/gu, ' ');

export const silentLog: ServerLog = { info() {}, error() {} };

export const consoleLog: ServerLog = {
  info: (line) => console.log(`${time()} ${line}`),
  error: (line, error) =>
    console.error(`${time()} ${line}`, error instanceof Error ? (error.stack ?? error.message) : (error ?? '')),
};

const time = (): string => new Date().toISOString().slice(11, 19);
