import { type LogLevel, ports } from './ports';

export enum LoggerLevel {
  DEBUG = 0,
  INFO = 1,
  WARN = 2,
  ERROR = 3,
  /** Log level of test builds. `ONLINE` is the level of released builds, except native apps, which log everything. */
  TEST = DEBUG,
  ONLINE = ERROR,
}

/** Writes log lines. Outside src/hosts, use it instead of `console`. */
export class Logger {
  static level: LoggerLevel = LoggerLevel.DEBUG;
  /** Changes each value before it is logged, for example to hide tokens. */
  static redactor: (word: unknown) => unknown = (word) => word;

  static setLogLevel(level: LoggerLevel): void {
    Logger.level = level;
  }

  static debug(message: unknown, ...values: unknown[]): void {
    Logger.write(LoggerLevel.DEBUG, 'debug', message, values);
  }

  static info(message: unknown, ...values: unknown[]): void {
    Logger.write(LoggerLevel.INFO, 'info', message, values);
  }

  static warn(message: unknown, ...values: unknown[]): void {
    Logger.write(LoggerLevel.WARN, 'warn', message, values);
  }

  static error(message: unknown, ...values: unknown[]): void {
    Logger.write(LoggerLevel.ERROR, 'error', message, values);
  }

  private static write(level: LoggerLevel, channel: LogLevel, message: unknown, values: unknown[]): void {
    if (Logger.level > level) return;
    // Faster than `toLocaleTimeString`, which formats the time for a locale.
    const time = new Date(ports.clock.now()).toTimeString().slice(0, 8);
    const line = `[${channel.toUpperCase()}][${time}] ${String(Logger.redactor(message))}`;
    ports.log(channel, line, ...values.map((value) => Logger.redactor(value)));
  }
}
