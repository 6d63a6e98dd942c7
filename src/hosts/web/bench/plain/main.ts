import { Container, ImageSource, Sprite, Texture, WebGLRenderer } from 'pixi.js';

/**
 * Draws the pictures that the page's address lists after the "#". Benchmarks compare the loading time of this page with
 * that of the game.
 */
async function show(): Promise<void> {
  const loadingPictures = location.hash.slice(1).split(',').map(load);
  const canvas = document.createElement('canvas');
  document.body.append(canvas);
  const renderer = new WebGLRenderer();
  await renderer.init({ canvas, width: innerWidth, height: innerHeight, resolution: devicePixelRatio });
  const container = new Container();
  for (const picture of await Promise.all(loadingPictures)) {
    const source = new ImageSource({ resource: picture, alphaMode: 'premultiplied-alpha' });
    container.addChild(new Sprite({ texture: new Texture({ source }), scale: innerWidth / picture.width }));
  }
  renderer.render({ container });
  Object.assign(window, { shown: true });
}

async function load(url: string): Promise<ImageBitmap> {
  const response = await fetch(url);
  return createImageBitmap(await response.blob(), { premultiplyAlpha: 'premultiply' });
}

void show();
