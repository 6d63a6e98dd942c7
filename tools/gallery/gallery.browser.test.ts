/*
 * Starts the gallery by importing its main module, and waits until the prefab list is shown
 * without an error message.
 */
import { expect, it, vi } from 'vitest';

it('shows the list of all prefabs', async () => {
  document.body.innerHTML = '<div id="game"></div><div id="message"></div>';
  location.hash = 'prefabs';
  await import('./main');
  await vi.waitFor(() => expect(window).toHaveProperty('shown', 'prefabs'), { timeout: 200_000 });
  expect(document.getElementById('message')?.textContent).toBe('');
});
