import { chapterItem } from '../../../kit/roadMap';

export default chapterItem();
