export { vipContents as rewardConfig } from './shopGoods.vip.ts';
