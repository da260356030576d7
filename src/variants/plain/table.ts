import { mahjong } from '../../table/mahjong.ts';

/** Mahjong without regional rules. */
export default mahjong({ details: 'UiGameResult' });
