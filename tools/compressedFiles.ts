import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';
import type { Plugin } from 'vite';

const YEAR = 31_536_000;
const TYPES: { readonly [ext: string]: string } = {
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.txt': 'text/plain',
  '.bin': 'application/octet-stream',
};
/** Files that keep their name when their content changes. */
const CHANGING_FILES = /(bundle_build\.txt|fonts\.json)$/;

export const isNamedByContent = (path: string): boolean =>
  /^\/(assets|fonts|resources)\//.test(path) && !CHANGING_FILES.test(path);

const compress = promisify(brotliCompress);
const compressFile = async (file: string, quality: number): Promise<Buffer> =>
  compress(await readFile(file), { params: { [constants.BROTLI_PARAM_QUALITY]: quality } });
/** Brotli qualities. The best one takes much longer, so the first request gets a quickly compressed file. */
const [QUICK_QUALITY, BEST_QUALITY] = [9, 11];

/**
 * Vite plugin for files whose names change with their content: lets the browser cache them for a year, and compresses
 * scripts, texts and data.
 */
export function compressedFiles(): Plugin {
  return {
    name: 'compressed-files',
    configurePreviewServer({ config, middlewares }) {
      const folder = config.build.outDir;
      const files = new Map<string, Promise<Buffer>>();
      let bestCompression = Promise.resolve();
      const compressQuickly = (pathname: string): Promise<Buffer> => {
        const file = join(folder, decodeURIComponent(pathname));
        const quick = compressFile(file, QUICK_QUALITY);
        files.set(pathname, quick);
        bestCompression = bestCompression.then(async () => {
          // Ignores the error if the file is missing. `quick` fails with the same error, and the caller handles it.
          const best = await compressFile(file, BEST_QUALITY).catch(() => undefined);
          if (best && files.get(pathname) === quick) files.set(pathname, Promise.resolve(best));
        });
        return quick;
      };
      middlewares.use(async (request, answer, next) => {
        const { pathname } = new URL(request.url ?? '', 'http://page');
        if (!isNamedByContent(pathname)) return next();
        answer.setHeader('Cache-Control', `public, max-age=${YEAR}, immutable`);
        // With this header, the browser would download pictures again that the page has already loaded.
        answer.removeHeader('Vary');
        const type = TYPES[extname(pathname)];
        if (!type || !request.headers['accept-encoding']?.includes('br')) return next();
        try {
          const content = await (files.get(pathname) ?? compressQuickly(pathname));
          answer.setHeader('Content-Type', type);
          answer.setHeader('Content-Encoding', 'br');
          answer.setHeader('Vary', 'Accept-Encoding');
          answer.end(content);
        } catch {
          // The file does not exist, so other handlers answer.
          files.delete(pathname);
          answer.removeHeader('Cache-Control');
          next();
        }
      });
    },
  };
}
