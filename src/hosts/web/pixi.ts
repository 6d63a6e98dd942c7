// Replaces the parts of PixiJS that use `eval`, because mini-game runtimes forbid it.
import 'pixi.js/unsafe-eval';
import { extensions, FilterPipe, FilterSystem } from 'pixi.js';
import { ClipPipe } from './ClipPipe';
import { packedUploader } from './PackedPicture';
import { pageUploader } from './PicturePage';

extensions.add(FilterPipe, FilterSystem, ClipPipe, pageUploader, packedUploader);
