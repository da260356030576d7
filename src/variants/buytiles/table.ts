import { mahjong } from '../../table/mahjong.ts';
import { maipaimjClient } from './maipaimjClient.ts';
import { maipaimjData } from './maipaimjData.ts';

/** One player against the wall: he buys its tiles. */
export default mahjong({ data: maipaimjData, makeClient: () => new maipaimjClient() });
