import { defineConfig } from 'vite';

export default defineConfig({
  root: '.',
  publicDir: 'dist/content',
  build: { target: 'es2022', outDir: 'dist/game' },
  oxc: {
    decorator: { legacy: true },
    // Class fields are assigned in the constructor everywhere, as the type checker assumes.
    assumptions: { setPublicClassFields: true },
    typescript: { removeClassFieldsWithoutInitializer: true },
  },
});
