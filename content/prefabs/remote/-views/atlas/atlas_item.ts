import { bookCell } from '../../../kit/book';

export default bookCell();
