import { type ChildProcess, fork } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import type { RenderedSound, SoundJob } from './soundWorker';

interface Order {
  readonly job: SoundJob;
  readonly done: (sound: RenderedSound) => void;
  readonly failed: (error: Error) => void;
}

const WORKER = fileURLToPath(new URL('soundWorker.ts', import.meta.url));

/** Renders sounds in several processes. `close` ends these processes. */
export class SoundRenderer {
  private readonly waiting: Order[] = [];
  private readonly workers = new Map<ChildProcess, Order | undefined>();

  render(job: SoundJob): Promise<RenderedSound> {
    return new Promise((done, failed) => {
      this.waiting.push({ job, done, failed });
      if (this.workers.size < availableParallelism()) this.startWorker();
    });
  }

  close(): void {
    for (const worker of this.workers.keys()) worker.kill();
    this.workers.clear();
  }

  private startWorker(): void {
    const worker = fork(WORKER, { serialization: 'advanced' });
    this.workers.set(worker, undefined);
    worker.on('message', (answer: RenderedSound | (SoundJob & { error: string })) => {
      const order = this.workers.get(worker);
      this.workers.set(worker, undefined);
      if ('error' in answer) order?.failed(new Error(`The sound ${answer.name} cannot be rendered: ${answer.error}`));
      else order?.done(answer);
      this.next(worker);
    });
    worker.on('exit', () => {
      const order = this.workers.get(worker);
      this.workers.delete(worker);
      order?.failed(new Error(`The process that rendered the sound ${order.job.name} ended early.`));
      if (this.waiting.length) this.startWorker();
    });
    this.next(worker);
  }

  private next(worker: ChildProcess): void {
    const order = this.waiting.shift();
    if (!order) return void worker.kill();
    this.workers.set(worker, order);
    worker.send(order.job);
  }
}
