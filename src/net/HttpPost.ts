import { type HttpReply, ports } from '#framework/host/ports';
import { NetworkError } from './NetworkError';

/** Sends one form by HTTP POST. Rejects with a `NetworkError`, also after a timeout. */
export class HttpPost {
  private abortCall: (() => void) | undefined;

  /** `timeout` is in milliseconds. */
  constructor(readonly timeout: number) {}

  async send(url: string, data: string): Promise<string> {
    if (!ports.http) throw NetworkError.RequestNotConfigured;
    const call = ports.http.post(url, `data=${encodeURIComponent(data)}`);
    this.abortCall = () => call.abort();
    let isTimedOut = false;
    const stopTimer = ports.clock.after(this.timeout, () => {
      isTimedOut = true;
      call.abort();
    });
    let reply: HttpReply;
    try {
      reply = await call.reply;
    } catch {
      throw isTimedOut ? NetworkError.Timeout : NetworkError.TransportProblem;
    } finally {
      stopTimer();
    }
    if (reply.status < 200 || reply.status > 399) throw NetworkError.ResponseNotValid(reply.status);
    return textOf(reply.bytes);
  }

  abort(): void {
    this.abortCall?.();
  }
}

/**
 * Converts each byte to one character. Works in blocks, because a function call accepts a limited number of arguments.
 */
function textOf(bytes: Uint8Array): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += 8192) {
    text += String.fromCharCode(...bytes.subarray(start, start + 8192));
  }
  return text;
}
