import { defineConfig } from 'vite';
import { compressedFiles } from './tools/compressedFiles.ts';
import { importHelper } from './tools/importHelper.ts';
import { loadingPictures } from './tools/loadingPictures.ts';
import { oldBrowsers } from './tools/oldBrowsers.ts';
import { pageProgram } from './tools/pageProgram.ts';
import { publisher } from './tools/publisher.ts';
import { scriptChunks } from './tools/scriptChunks.ts';
import { unusedModules } from './tools/unusedModules.ts';

export default defineConfig({
  root: '.',
  publicDir: 'dist/content',
  plugins: [
    publisher({ settings: process.env.SETTINGS, module: process.env.PUBLISHER }),
    oldBrowsers(),
    loadingPictures(),
    pageProgram(),
    importHelper(),
    scriptChunks(),
    unusedModules(),
    compressedFiles(),
  ],
  // By names of browsers it would lower `?.` as well, for 50 KB more: Chromium up to 90 fails only at `a?.b(...c, d)`.
  build: { target: 'es2020', outDir: 'dist/game' },
  // Known from the start, or the first page that needs one would load twice.
  optimizeDeps: {
    include: [
      'pixi.js',
      'pixi.js/unsafe-eval',
      '@esotericsoftware/spine-pixi-v8',
      'colyseus.js',
      '@bufbuild/protobuf',
      '@bufbuild/protobuf/wire',
      '@bufbuild/protobuf/codegenv2',
      'rxjs',
    ],
  },
  oxc: {
    decorator: { legacy: true },
    // Class fields are assigned in the constructor everywhere, as the type checker assumes.
    assumptions: { setPublicClassFields: true },
    typescript: { removeClassFieldsWithoutInitializer: true },
  },
});
