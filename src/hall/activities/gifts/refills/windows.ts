import './uiActInfinitePlay.ts';
import './uiActLimitlessGift.ts';
import './uiActLimitlessGift_Get.ts';
