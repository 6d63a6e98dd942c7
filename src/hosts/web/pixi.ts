// Mini-game hosts forbid code made from text, so this comes before the first use of the renderer.
import 'pixi.js/unsafe-eval';
import { extensions } from 'pixi.js';
import { ClipPipe } from './ClipPipe';
import { pageUploader } from './PicturePage';

extensions.add(ClipPipe, pageUploader);
