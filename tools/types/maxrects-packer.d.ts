/** Import `maxrects-packer.mjs`, because Node does not find the exports of the package's main file. */
declare module 'maxrects-packer/dist/maxrects-packer.mjs' {
  export * from 'maxrects-packer';
}
