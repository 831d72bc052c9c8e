import { registerRootComponent } from 'expo';
import { Probe } from '#/core/Probe';
registerRootComponent(Probe);
