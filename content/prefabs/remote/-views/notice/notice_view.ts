import { noticeBoard } from '../../../kit/noticeBoard';

/** The newest notice; without one, how to stay safe. */
export default noticeBoard('notice_view');
