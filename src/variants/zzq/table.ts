import { Node } from '../../engine/Node.ts';
import '../../table/client/GameEntrance.ts';
import { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import type { Table } from '../../table/table.ts';
import { gameDesk_zzq } from './gameDesk_zzq.ts';
import { messages } from './messages.ts';
import { marketSteps } from './steps.ts';
import { zzqClient } from './zzqClient.ts';
import { zzqData } from './zzqData.ts';

/** The own head stands above the hand. */
const places: Table['places'] = {
  0: { at: [-512, -38], speech: { at: [-476, 49], tail: 'left' }, sum: [-440, -38], card: [-250, -10] },
};

export default {
  messages,
  makeData: () => new zzqData(),
  makeClient: () => new zzqClient(marketSteps, {}),
  makeVoice: () => new MjSoundBase(),
  fill: (root) => {
    root.add(new Node('GameDesk')).addComponent(gameDesk_zzq);
  },
  places,
  isWithoutTrustees: true,
} satisfies Table;
