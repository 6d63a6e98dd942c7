/*
 * Checks which failed downloads reach the player's prompt and which are settled without it. Each
 * case combines a file that fails `lost` times with a `text` port that either rejects or answers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { downloadPart } from '../assets/downloadPart';
import { connectPorts, resetPorts } from '../host/ports';
import { runWithRetryPrompt } from './runWithRetryPrompt';

beforeEach(() => connectPorts({ log: () => undefined }));
afterEach(resetPorts);

const offline = () => Promise.reject(new Error('offline'));

// Offline, each of the 9 failures causes one prompt and the tenth attempt returns 'room'. With an
// answering port, one failure is repeated without a prompt, while lasting failure is thrown.
test.each([
  { when: 'the connection is lost for a while', lost: 9, text: offline, end: 'room', told: 9 },
  { when: 'one response is lost', lost: 1, text: async () => '', end: 'room', told: 0 },
  { when: 'the server no longer has the file', lost: 9, text: async () => '', end: 'It did not come.', told: 0 },
])('ends a download with "$end" if $when', async ({ lost, text, end, told }) => {
  connectPorts({ text });
  let left = lost;
  const file = async () => {
    if (left-- > 0) throw new Error('It did not come.');
    return 'room';
  };
  const tell = vi.fn((_error: unknown, retry: () => void) => retry());
  expect(await runWithRetryPrompt(() => downloadPart(file), tell).catch((error: Error) => error.message)).toBe(end);
  expect(tell).toHaveBeenCalledTimes(told);
});
