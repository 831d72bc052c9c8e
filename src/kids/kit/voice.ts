import babymoses from '../../../assets/kids/v-babymoses.m4a';
import bedtime from '../../../assets/kids/v-bedtime.m4a';
import cheer from '../../../assets/kids/v-cheer.m4a';
import children from '../../../assets/kids/v-children.m4a';
import christmas from '../../../assets/kids/v-christmas.m4a';
import creation from '../../../assets/kids/v-creation.m4a';
import daniel from '../../../assets/kids/v-daniel.m4a';
import david from '../../../assets/kids/v-david.m4a';
import easter from '../../../assets/kids/v-easter.m4a';
import elijah from '../../../assets/kids/v-elijah.m4a';
import esther from '../../../assets/kids/v-esther.m4a';
import jericho from '../../../assets/kids/v-jericho.m4a';
import jonah from '../../../assets/kids/v-jonah.m4a';
import joseph from '../../../assets/kids/v-joseph.m4a';
import lostsheep from '../../../assets/kids/v-lostsheep.m4a';
import lunch from '../../../assets/kids/v-lunch.m4a';
import noah from '../../../assets/kids/v-noah.m4a';
import redsea from '../../../assets/kids/v-redsea.m4a';
import ruth from '../../../assets/kids/v-ruth.m4a';
import samaritan from '../../../assets/kids/v-samaritan.m4a';
import samuel from '../../../assets/kids/v-samuel.m4a';
import storm from '../../../assets/kids/v-storm.m4a';
import welcome from '../../../assets/kids/v-welcome.m4a';
import zacchaeus from '../../../assets/kids/v-zacchaeus.m4a';

/** The recordings: one for each story, a hello, a cheer and the bedtime prayer. */
export const VOICE: Partial<Record<string, number>> = {
  babymoses,
  bedtime,
  cheer,
  children,
  christmas,
  creation,
  daniel,
  david,
  easter,
  elijah,
  esther,
  jericho,
  jonah,
  joseph,
  lostsheep,
  lunch,
  noah,
  redsea,
  ruth,
  samaritan,
  samuel,
  storm,
  welcome,
  zacchaeus,
};
