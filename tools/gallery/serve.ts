import { resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createServer, type ViteDevServer } from 'vite';

const ROOT = fileURLToPath(new URL('../../', import.meta.url));

/* `npm run gallery` shows every picture, sound, animation and prefab in a browser page. */

/** Starts the gallery on a free port. */
export async function serveGallery(): Promise<{ readonly server: ViteDevServer; readonly address: string }> {
  const server = await createServer({ root: ROOT, logLevel: 'error', server: { port: 0 } });
  await server.listen();
  return { server, address: `${server.resolvedUrls?.local[0]}tools/gallery/index.html` };
}

if (process.argv[1] && resolve(process.argv[1]) === fileURLToPath(import.meta.url)) {
  const { address } = await serveGallery();
  console.log(`Gallery: ${address}`);
}
