import { defineArea } from '../core/area'
import { Refusal } from '../core/refusal'
import { checkLink } from '../core/signedLinks'
import { findResource } from '../library/studentCatalog'
import { findFigure, linkToPicture, pictureOf } from './figures'

/** The figures of the books. An answer names them, and their pictures' addresses are renewed here. */
export const figuresArea = defineArea({
  name: 'figures',
  sections: [],
  routes: (routes, server) => {
    routes.get('/library/figures/:id', c => {
      const student = server.signedIn(c)
      const id = c.req.param('id')
      const figure = findFigure(id)
      const file = figure && findResource(server, student, figure.place.resourceId)
      if (!file) throw new Refusal(404, 'NOT_FOUND')
      if (file.locked) throw new Refusal(403, 'FILE_LOCKED')
      return c.json({ id, ...linkToPicture(server, id) })
    })

    routes.get('/library/figures/:id/picture', c => {
      const restMs = checkLink(server, c)
      const figure = findFigure(c.req.param('id'))
      if (!figure) throw new Refusal(404, 'NOT_FOUND')
      return c.body(pictureOf(figure), 200, {
        'Content-Type': 'image/webp',
        'Cache-Control': `private, max-age=${Math.floor(restMs / 1000)}`,
      })
    })
  },
})
