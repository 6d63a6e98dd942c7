import { bookPage } from '../../../kit/book';

export default bookPage();
