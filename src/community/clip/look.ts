/** The feed's red, beside the church's gold. */
export const ROSE = '#FE2C55';
