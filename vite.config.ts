import { defineConfig } from 'vite';

export default defineConfig({
  root: '.',
  build: { target: 'es2022', outDir: 'dist' },
  oxc: { decorator: { legacy: true } },
});
