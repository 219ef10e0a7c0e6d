/** How long a widget reacts to a tap. */
export const reactionMs = 1900
