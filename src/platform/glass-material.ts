/** Whether the system offers a glass material for cards. Neither Android nor browsers do. */
export const offersGlass: boolean = false;
