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
  // A year, not the names of browsers. With names, the build replaces each `?.`, which adds 50 KB, only because Chromium
  // up to version 90 fails at calls like `a?.b(...c, d)`.
  build: { target: 'es2020', outDir: 'dist/game' },
  // Vite prepares these packages when it starts. Otherwise, it would reload the first page that needs one of them.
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
    // Class fields are set by assignment in the constructor, as in the settings of the type checker.
    assumptions: { setPublicClassFields: true },
    typescript: { removeClassFieldsWithoutInitializer: true },
  },
});
