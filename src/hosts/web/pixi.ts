// Mini-game hosts forbid code made from text, so this comes before the first use of the renderer.
import 'pixi.js/unsafe-eval';
import { extensions, FilterPipe, FilterSystem } from 'pixi.js';
import { ClipPipe } from './ClipPipe';
import { packedUploader } from './PackedPicture';
import { pageUploader } from './PicturePage';

extensions.add(FilterPipe, FilterSystem, ClipPipe, pageUploader, packedUploader);
