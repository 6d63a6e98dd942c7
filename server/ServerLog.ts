/** Where the server tells what it does. Lines name accounts and messages, never what a message holds. */
export interface ServerLog {
  info(line: string): void;
  error(line: string, error?: unknown): void;
}

export const silentLog: ServerLog = { info() {}, error() {} };

export const consoleLog: ServerLog = {
  info: (line) => console.log(`${time()} ${line}`),
  error: (line, error) =>
    console.error(`${time()} ${line}`, error instanceof Error ? (error.stack ?? error.message) : (error ?? '')),
};

const time = (): string => new Date().toISOString().slice(11, 19);
