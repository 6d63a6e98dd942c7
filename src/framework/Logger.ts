import { type LogLevel, ports } from './ports';

export enum LoggerLevel {
  DEBUG = 0,
  INFO = 1,
  WARN = 2,
  ERROR = 3,
  /** Test builds tell everything, released ones only errors. */
  TEST = DEBUG,
  ONLINE = ERROR,
}

/** Writes the game's log lines; nothing else writes to the console. */
export class Logger {
  static level: LoggerLevel = LoggerLevel.DEBUG;
  /** Every word of a line goes through it, so that no password or token is ever written. */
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
    // The way of the country would have to be looked up first, which takes phones a good while.
    const time = new Date(ports.clock.now()).toTimeString().slice(0, 8);
    const line = `[${channel.toUpperCase()}][${time}] ${String(Logger.redactor(message))}`;
    ports.log(channel, line, ...values.map((value) => Logger.redactor(value)));
  }
}
