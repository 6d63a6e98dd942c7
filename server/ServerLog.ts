/** Where the server tells what it does. Lines name accounts and messages, never what a message holds. */
export interface ServerLog {
  info(line: string): void;
  error(line: string, error?: unknown): void;
}

/** A line can hold what somebody has sent. */
const MOST = 300;

/** The same log, in which nobody can write lines of his own, nor long ones. */
export const tidy = (log: ServerLog): ServerLog => ({
  info: (line) => log.info(inOneLine(line)),
  error: (line, error) => log.error(inOneLine(line), error),
});

const inOneLine = (text: string): string => text.slice(0, MOST).replace(/\p{C}+/gu, ' ');

export const silentLog: ServerLog = { info() {}, error() {} };

export const consoleLog: ServerLog = {
  info: (line) => console.log(`${time()} ${line}`),
  error: (line, error) =>
    console.error(`${time()} ${line}`, error instanceof Error ? (error.stack ?? error.message) : (error ?? '')),
};

const time = (): string => new Date().toISOString().slice(11, 19);
