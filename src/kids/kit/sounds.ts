import { quietly } from '#/core/async';
import { type AudioPlayer, createPlayer } from '#/platform/audio';
import { tick } from '#/platform/haptics';
import ding from '../../../assets/kids/s-ding.wav';
import oops from '../../../assets/kids/s-oops.wav';
import pop from '../../../assets/kids/s-pop.wav';
import win from '../../../assets/kids/s-win.wav';

const FILES = { pop, ding, oops, win };

const players: Partial<Record<keyof typeof FILES, AudioPlayer>> = {};

/** Plays a short sound from its start. */
export const sfx = (name: keyof typeof FILES): void =>
  quietly(() => {
    players[name] ??= createPlayer(FILES[name], { effect: true });
    players[name].seek(0);
    players[name].play();
  });

/** A light touch of the phone's motor. */
export const buzz = tick;
