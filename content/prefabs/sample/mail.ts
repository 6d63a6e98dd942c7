// A mailbox with new and old letters.
import { mailWindow } from '../kit/mail';

export default mailWindow('mail', [
  { title: '花园又开门啦', line: '还剩 6 天', gift: true },
  { title: '你的奖品还在', line: '还剩 7 天', gift: true },
  { title: '小屋修好啦', line: '还剩 2 天', gift: true },
  { title: '谢谢你，邻居', line: '还剩 11 天', state: 'read', gift: true },
  { title: '欢迎来到小屋', line: '已经领过', state: 'taken', gift: true },
  { title: '这个星期的新鲜事', line: '读过了', state: 'taken' },
]);
