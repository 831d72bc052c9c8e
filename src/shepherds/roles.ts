/** Leaders' roles, as the backend names them, with their titles. */
export const ROLES = {
  senior_pastor: 'Senior Pastor',
  administrator: 'Senior Administrator',
  director: 'Ministry Director',
  oc_coordinator: 'OC Coordinator',
  embral_coordinator: 'Embral Coordinator',
  service_coordinator: 'Service Coordinator',
  department_head: 'Department Head',
  finance: 'Finance Administrator',
  oc_shepherd: 'OC Shepherd',
  campus_shepherd: 'Campus Shepherd',
  assistant: 'Assistant Shepherd',
} as const;

export type Role = keyof typeof ROLES;

/** The backend may know roles that this version of the app doesn't. */
export const roleTitle = (role: string): string => (ROLES as Record<string, string>)[role] ?? 'Leader';

/** Who names the leaders of a kind of unit: whoever stands on one sees its people. The database decides again. */
export const oversees = (kind: string, role: string | null, isTop: boolean): boolean =>
  isTop || role === 'director' || role === `${kind}_coordinator`;
