import { mahjongTable } from '../../table/mahjong.ts';

/** Mahjong without regional rules. */
export default mahjongTable({ details: 'UiGameResult' });
