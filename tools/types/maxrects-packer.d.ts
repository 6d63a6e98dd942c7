/** Node does not find the exports of the package's main file, but it finds those of this file. */
declare module 'maxrects-packer/dist/maxrects-packer.mjs' {
  export * from 'maxrects-packer';
}
