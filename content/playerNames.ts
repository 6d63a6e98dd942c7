/**
 * A player's default name is a word of `FIRST_HALVES`, followed by a word of `SECOND_HALVES`. Each word has two
 * characters, because some lists on the screen show only four characters of a name.
 */
export const FIRST_HALVES =
  '开心 爱笑 可爱 温柔 乖乖 圆圆 软软 甜甜 暖暖 香香 笑笑 悠闲 安静 勇敢 机灵 害羞 迷糊 贪睡 早起 慢慢'.split(' ');
export const SECOND_HALVES = (
  '橘猫 小熊 松鼠 兔子 麻雀 刺猬 考拉 企鹅 小鹿 海豚 小羊 水獭 团子 奶糖 饼干 布丁 麦穗 柿子 橙子 桃子 栗子 豆包 ' +
  '汤圆 麻薯 泡芙 可颂 云朵 星星 月亮 蘑菇 南瓜 花生 土豆 樱桃'
).split(' ');
