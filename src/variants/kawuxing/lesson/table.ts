import { mahjongSteps } from '../../../table/client/mahjongSteps.ts';
import { mahjong } from '../../../table/mahjong.ts';
import type { Table } from '../../../table/table.ts';
import { kwxData } from '../kwxData.ts';
import { plain } from '../messages.ts';
import { kwxSteps } from '../steps.ts';
import { LessonClient } from './LessonClient.ts';

const lesson: Table = {
  ...mahjong({ messages: plain, data: kwxData, replaces: { UiGameOper: 'uigameshiykwxoper' } }),
  makeClient: () => new LessonClient({ ...mahjongSteps, ...kwxSteps }, {}),
  isWithoutTrustees: true,
};

export default lesson;
