import { createServer } from 'vite';
import { liveContent } from './liveContent';

/** Watches the files until the process ends, without a page. `npm run content -- --watch` starts it. */
await createServer({
  configFile: false,
  appType: 'custom',
  server: { middlewareMode: true, ws: false },
  // Otherwise Vite would replace the prebuilt packages that a running `npm run dev` serves.
  optimizeDeps: { noDiscovery: true },
  plugins: [liveContent()],
});
