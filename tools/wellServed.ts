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
/** Their names say nothing of their content. */
const CHANGING = /(bundle_build\.txt|fonts\.json)$/;

export const isKept = (path: string): boolean => /^\/(assets|fonts|resources)\//.test(path) && !CHANGING.test(path);

const pack = promisify(brotliCompress);
const packed = async (file: string): Promise<Buffer> =>
  pack(await readFile(file), { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } });

/**
 * Serves the built page as its host should: what is named by its content is kept for a year, and all that is not packed
 * already travels packed.
 */
export function wellServed(): Plugin {
  return {
    name: 'well-served',
    configurePreviewServer({ config, middlewares }) {
      const folder = config.build.outDir;
      const files = new Map<string, Promise<Buffer>>();
      middlewares.use(async (request, answer, next) => {
        const { pathname } = new URL(request.url ?? '', 'http://page');
        if (!isKept(pathname)) return next();
        answer.setHeader('Cache-Control', `public, max-age=${YEAR}, immutable`);
        const type = TYPES[extname(pathname)];
        if (!type || !request.headers['accept-encoding']?.includes('br')) return next();
        const file = files.get(pathname) ?? packed(join(folder, decodeURIComponent(pathname)));
        files.set(pathname, file);
        try {
          const content = await file;
          answer.setHeader('Content-Type', type);
          answer.setHeader('Content-Encoding', 'br');
          answer.setHeader('Vary', 'Accept-Encoding');
          answer.end(content);
        } catch {
          // It is not there: that is for the next one to say.
          files.delete(pathname);
          answer.removeHeader('Cache-Control');
          next();
        }
      });
    },
  };
}
