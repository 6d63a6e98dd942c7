import { ports } from '#framework/ports';
import { NetworkError } from './NetworkError';

/** One form post with a time limit. Rejects with a `NetworkError`. */
export class HttpPost {
  private end: ((error: NetworkError) => void) | undefined;

  /** `timeout` in milliseconds. */
  constructor(readonly timeout: number) {}

  async send(url: string, data: string): Promise<string> {
    const limit = new Promise<never>((_, reject) => {
      this.end = reject;
    });
    const cancelTimer = ports.clock.after(this.timeout, () => this.end?.(NetworkError.Timeout));
    try {
      return await Promise.race([this.post(url, `data=${encodeURIComponent(data)}`), limit]);
    } finally {
      cancelTimer();
    }
  }

  /** Nobody waits for the answer any more. */
  abort(): void {
    this.end?.(NetworkError.TransportProblem);
  }

  private async post(url: string, body: string): Promise<string> {
    const reply = await ports
      .http({
        url,
        method: 'POST',
        headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
        body,
        timeout: this.timeout,
      })
      .catch(() => {
        throw NetworkError.TransportProblem;
      });
    if (reply.status < 200 || reply.status > 399) throw NetworkError.ResponseNotValid(reply.status);
    return reply.text;
  }
}
