// A phone gives a finger's release to whatever the finger went down on.
export {};
