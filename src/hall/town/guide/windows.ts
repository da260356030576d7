import './UiTownGuide.ts';
