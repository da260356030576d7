import { byButton } from '../../base/byButton.ts';

export const shots = { uiActBoat: byButton(2101), uiActBoatZQ: byButton(2191) };
