// Imported first, because mini-game runtimes forbid `eval`, which PixiJS uses otherwise.
import 'pixi.js/unsafe-eval';
import { extensions, FilterPipe, FilterSystem } from 'pixi.js';
import { ClipPipe } from './ClipPipe';
import { packedUploader } from './PackedPicture';
import { pageUploader } from './PicturePage';

extensions.add(FilterPipe, FilterSystem, ClipPipe, pageUploader, packedUploader);
