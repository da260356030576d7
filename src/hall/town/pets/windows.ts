import './UiPet.ts';
